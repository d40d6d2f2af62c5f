#!/bin/sh
# Makes the four beeps that answer a scan. Needs sox with MP3: apt-get install sox libsox-fmt-mp3
set -e
cd "$(dirname "$0")/../src/assets/mp3"

# note SECONDS HERTZ [PAUSE]: the octave above carries it through the noise, the fades keep it free of clicks
note() {
  echo "|sox -n -p synth $1 sine $2 synth $1 sine mix $(($2 * 2)) fade q 0.005 $1 0.02 pad 0 ${3:-0.03}"
}

sox "$(note 0.12 2600)" -C 64 beep1.mp3 norm -1                            # one high beep
sox "$(note 0.07 2000 0.06)" "$(note 0.07 2000)" -C 64 beep2.mp3 norm -1   # a double beep
sox "$(note 0.28 780)" -C 64 beep3.mp3 norm -4                             # a low, softer tone
sox "$(note 0.1 1300)" "$(note 0.17 1950)" -C 64 beep4.mp3 norm -1         # two rising tones
