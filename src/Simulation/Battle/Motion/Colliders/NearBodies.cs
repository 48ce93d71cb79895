using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace CSCommon.Motion;

/// <summary>
/// Finds those of many bodies that stand near a place, by their numbers. The ground is cut into strips along both axes; a
/// strip has a bit for each body in it. Distant strips share their bits, so a few that are far away come along.
/// </summary>
internal sealed class NearBodies
{
    private const int Strips = 64;

    /// <summary>So many are sooner looked at than found.</summary>
    private const int Few = 32;

    // Squares are rounded down: two bodies may count as touching a hair beyond their reach.
    private static readonly fix Rounding = fix.FromRaw(1 << 17);

    private Vector256<ulong>[] _columns = [];
    private Vector256<ulong>[] _rows = [];
    private Vector256<ulong>[] _found = [];
    private bool _areFew;
    private int _blocks;
    private fix _reach;
    private int _shift;
    private (int Left, int Right, int Bottom, int Top) _area;

    /// <param name="reach">The farthest that the places of two bodies that touch are apart.</param>
    public void Reset(int count, fix reach)
    {
        _areFew = count <= Few;
        if (_areFew)
            return;
        _blocks = count / 256 + 1;
        _reach = fix.FastAdd(reach, Rounding);
        _shift = 63 - BitOperations.LeadingZeroCount((ulong)_reach.RawValue);
        int size = Strips * _blocks;
        if (_columns.Length < size)
            (_columns, _rows, _found) = (new Vector256<ulong>[size], new Vector256<ulong>[size], new Vector256<ulong>[_blocks]);
        Array.Clear(_columns, 0, size);
        Array.Clear(_rows, 0, size);
    }

    /// <summary>Puts a body at a place, or takes it away from there.</summary>
    public void Toggle(int body, fix3 place)
    {
        if (_areFew)
            return;
        Bits(_columns)[Strip(place.x) * _blocks * 4 + (body >> 6)] ^= 1UL << body;
        Bits(_rows)[Strip(place.z) * _blocks * 4 + (body >> 6)] ^= 1UL << body;
    }

    public void Move(int body, fix3 from, fix3 to)
    {
        if (_areFew || (Strip(from.x) == Strip(to.x) && Strip(from.z) == Strip(to.z)))
            return;
        Toggle(body, from);
        Toggle(body, to);
    }

    /// <summary>From now on <see cref="Next"/> finds those that may touch one at the place.</summary>
    public void Seek(fix3 place, int from)
    {
        if (_areFew)
            return;
        _area = AreaAround(place);
        for (int block = from / 256; block < _blocks; block++)
            _found[block] = Within(_columns, _area.Left, _area.Right, block) & Within(_rows, _area.Bottom, _area.Top, block);
    }

    /// <summary>Whether others may touch one at this place than at the one that was sought for.</summary>
    public bool IsElsewhere(fix3 place) => !_areFew && AreaAround(place) != _area;

    /// <summary>The first from a number on; one beyond all bodies when there is none.</summary>
    public int Next(int from)
    {
        if (_areFew)
            return from;
        ReadOnlySpan<ulong> found = Bits(_found);
        ulong wanted = ulong.MaxValue << from;
        for (int word = from >> 6; word < _blocks * 4; word++)
        {
            if ((found[word] & wanted) is not 0 and var near)
                return (word << 6) + BitOperations.TrailingZeroCount(near);
            wanted = ulong.MaxValue;
        }
        return int.MaxValue;
    }

    private Vector256<ulong> Within(Vector256<ulong>[] strips, int first, int last, int block)
    {
        Vector256<ulong> found = strips[last * _blocks + block];
        for (int strip = first; strip != last; strip = (strip + 1) % Strips)
            found |= strips[strip * _blocks + block];
        return found;
    }

    private (int Left, int Right, int Bottom, int Top) AreaAround(fix3 place) => (
        Strip(fix.FastSub(place.x, _reach)), Strip(fix.FastAdd(place.x, _reach)),
        Strip(fix.FastSub(place.z, _reach)), Strip(fix.FastAdd(place.z, _reach)));

    private int Strip(fix value) => (int)(value.RawValue >> _shift) & (Strips - 1);

    private static Span<ulong> Bits(Vector256<ulong>[] blocks) => MemoryMarshal.Cast<Vector256<ulong>, ulong>(blocks.AsSpan());
}
