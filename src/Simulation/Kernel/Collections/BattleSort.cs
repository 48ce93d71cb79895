/*
 * Sorts lists, arrays and spans in place with a fixed sequence of comparisons and swaps, so equal
 * input gives equal output on all peers. Sort runs a quicksort that hands short ranges to SortFew
 * and ranges that split badly too often to HeapSort. It doesn't keep the order of equal elements;
 * StableSort does, by insertion alone. A change to a limit, the pivot choice or the order of
 * comparisons can change where equal elements end, so all peers need the same version.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace CSCommon.Common;

/// <summary>
/// The battle's one sort. Equal elements, and comparisons that aren't consistent, end in the same order on every
/// machine, whatever its library does.
/// </summary>
public static class BattleSort
{
    private const int InsertionLimit = 16;

    /// <summary>
    /// Works on the list's own storage, so the comparison must not add to the list or remove from
    /// it.
    /// </summary>
    public static void Sort<T>(List<T> list, Comparison<T> comparison) =>
        Sort(CollectionsMarshal.AsSpan(list), comparison);

    public static void Sort<T>(T[] array, Comparison<T> comparison) => Sort(array.AsSpan(), comparison);

    public static void Sort<T>(Span<T> items, Comparison<T> comparison)
    {
        // The limit is twice the number of bits in the length: 100 elements give 2 * (6 + 1) = 14
        // levels before HeapSort takes over. Zero or one element needs no work.
        if (items.Length > 1)
            Sort(items, comparison, 2 * (BitOperations.Log2((uint)items.Length) + 1));
    }

    /// <summary>Equal elements keep their order. For short lists, and for those that are nearly in order.</summary>
    public static void StableSort<T>(List<T> list, Comparison<T> comparison) =>
        InsertionSort(CollectionsMarshal.AsSpan(list), comparison);

    private static void Sort<T>(Span<T> items, Comparison<T> comparison, int depthLimit)
    {
        while (items.Length > 1)
        {
            if (items.Length <= InsertionLimit)
            {
                SortFew(items, comparison);
                return;
            }
            if (depthLimit == 0)
            {
                HeapSort(items, comparison);
                return;
            }
            depthLimit--;
            int pivot = Partition(items, comparison);
            // Recurses into the right part and loops on the left one. The pivot is in its final
            // place and belongs to neither, so both parts are shorter than the range.
            Sort(items[(pivot + 1)..], comparison, depthLimit);
            items = items[..pivot];
        }
    }

    private static void SortFew<T>(Span<T> items, Comparison<T> comparison)
    {
        if (items.Length == 2)
        {
            SwapIfGreater(items, comparison, 0, 1);
            return;
        }
        if (items.Length == 3)
        {
            SwapIfGreater(items, comparison, 0, 1);
            SwapIfGreater(items, comparison, 0, 2);
            SwapIfGreater(items, comparison, 1, 2);
            return;
        }
        InsertionSort(items, comparison);
    }

    private static void InsertionSort<T>(Span<T> items, Comparison<T> comparison)
    {
        for (int i = 1; i < items.Length; i++)
        {
            T item = items[i];
            int place = i;
            // Only a strictly smaller item moves ahead, which is what keeps equal elements in
            // order. In a list already in order each item costs one comparison.
            for (; place > 0 && comparison(item, items[place - 1]) < 0; place--)
                items[place] = items[place - 1];
            items[place] = item;
        }
    }

    private static void SwapIfGreater<T>(Span<T> items, Comparison<T> comparison, int i, int j)
    {
        if (comparison(items[i], items[j]) > 0)
            Swap(items, i, j);
    }

    private static void Swap<T>(Span<T> items, int i, int j) => (items[i], items[j]) = (items[j], items[i]);

    private static int Partition<T>(Span<T> items, Comparison<T> comparison)
    {
        int last = items.Length - 1;
        int middle = last / 2;
        // Puts the median of first, middle and last into the middle. The outer two are then on
        // their right sides, so the scans can start inside them.
        SwapIfGreater(items, comparison, 0, middle);
        SwapIfGreater(items, comparison, 0, last);
        SwapIfGreater(items, comparison, middle, last);

        T pivot = items[middle];
        // Parks the pivot beside the last element, out of the way of the scans. With 20 elements
        // it goes from place 9 to 18, and the scans begin at 1 and 17.
        Swap(items, middle, last - 1);
        int left = 0;
        int right = last - 1;
        while (left < right)
        {
            // The bounds hold off comparisons that call an element less than itself.
            while (++left < last && comparison(items[left], pivot) < 0)
            {
            }
            while (--right > 0 && comparison(pivot, items[right]) < 0)
            {
            }
            if (left >= right)
                break;
            Swap(items, left, right);
        }
        if (left < last - 1)
            Swap(items, left, last - 1);
        // An inconsistent comparison can carry left on to last. The pivot then still lies at last
        // - 1, and that place is returned.
        return int.Min(left, last - 1);
    }

    private static void HeapSort<T>(Span<T> items, Comparison<T> comparison)
    {
        int count = items.Length;
        // Builds a heap with the greatest element on top, from the last parent up; the loop after
        // it moves the top behind the shrinking heap.
        for (int i = count / 2; i >= 1; i--)
            DownHeap(items, i, count, comparison);
        for (int i = count; i > 1; i--)
        {
            Swap(items, 0, i - 1);
            DownHeap(items, 1, i - 1, comparison);
        }
    }

    // Places count from one here: the children of i are 2i and 2i + 1.
    private static void DownHeap<T>(Span<T> items, int i, int count, Comparison<T> comparison)
    {
        // Held aside while greater children move up, and written once into the place where no
        // child is greater.
        T item = items[i - 1];
        while (i <= count / 2)
        {
            int child = 2 * i;
            if (child < count && comparison(items[child - 1], items[child]) < 0)
                child++;
            if (comparison(item, items[child - 1]) >= 0)
                break;
            items[i - 1] = items[child - 1];
            i = child;
        }
        items[i - 1] = item;
    }
}
