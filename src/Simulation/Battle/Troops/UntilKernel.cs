// TODO troops
namespace CSCommon.GroupAdapter.Data
{
    internal sealed class ListPool<T>
    {
        /// <summary>
        /// Makes a new list at each call; Release empties a list but keeps none for reuse.
        /// </summary>
        public List<T> Create() => [];

        public void Release(List<T> list) => list.Clear();

        public void CheckMemoryLeak()
        {
        }
    }

    internal static class MiscConfig
    {
        /// <summary>
        /// Yields zero whatever the id and index.
        /// </summary>
        public static void Get(int id, int index, out fix value) => value = fix.Zero;
    }
}

namespace CSCommon.Troops.Data
{
    internal sealed class ListPool<T>
    {
        public List<T> Create() => [];

        /// <summary>
        /// Empties the caller's list in place, so nobody may still be reading it.
        /// </summary>
        public void Release(List<T> list) => list.Clear();

        public void CheckMemoryLeak()
        {
        }
    }

    internal static class MiscConfig
    {
        /// <summary>
        /// Yields null for any id, so callers must cope with having no values.
        /// </summary>
        public static void Get(int id, out fix[]? values) => values = null;
    }

    internal static class Config
    {
        public static fix FoldScale => fix.Half;
    }

    internal static class BattleSort
    {
        /// <summary>
        /// Leaves the list in the order it came in; the comparison isn't called.
        /// </summary>
        public static void Sort<T>(List<T> list, Comparison<T> comparison)
        {
        }
    }

    internal static class HostLuaBridge
    {
        public static void UpdateMainLeader(int slot)
        {
        }
    }
}
