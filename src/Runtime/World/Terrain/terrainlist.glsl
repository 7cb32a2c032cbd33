// Kernels pass lists to draws in textures that are 2048 texels wide.
ivec2 listTexel(int entry) { return ivec2(entry & 2047, entry >> 11); }

// Where a batch's instance count lies in a buffer of indirect draw arguments.
int instanceCountWord(int batch) { return batch * 5 + 1; }
