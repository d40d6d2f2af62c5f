/**
 * The models of scale that can be wired to the device itself, as the wizard offers them. A device remembers
 * its model by the position in this list: new ones go to the end.
 */
export const scaleModels: readonly string[] = ['Digi DS-425', 'Mettler Toledo MT-SICS', 'Dini Argeo DFW'];
