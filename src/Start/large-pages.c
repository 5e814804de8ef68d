/* The native form unpacks its tables into fresh memory at each start. In large pages that takes half the time. */
#define _DEFAULT_SOURCE
#include <stdint.h>
#include <sys/mman.h>

/* The linker's names for both ends of that memory. */
extern char __bss_start, _end;

__attribute__((constructor)) static void ask_for_large_pages(void)
{
    const uintptr_t page = 4096;
    uintptr_t start = ((uintptr_t)&__bss_start + page - 1) / page * page;
    madvise((void *)start, (uintptr_t)&_end - start, MADV_HUGEPAGE);
}
