using System.Globalization;

namespace Ombrel.Base;

/// <summary>A number as text of fixed width, rewritten without making a new object. What doesn't fit loses its last digits.</summary>
public sealed class StaticString(int capacity)
{
    private readonly char[] _sb = new char[capacity];
    private int _length;
    private string? _cache;

    public enum CharAlignment
    {
        Left = 0,
        Right = 1,
    }

    public CharAlignment Alignment { get; set; }

    public ReadOnlySpan<char> Characters => _sb.AsSpan(0, _length);

    public void Set(int value)
    {
        Span<char> text = stackalloc char[11];
        value.TryFormat(text, out int length, default, CultureInfo.InvariantCulture);
        length = Math.Min(length, _sb.Length);
        Array.Fill(_sb, ' ');
        text[..length].CopyTo(_sb.AsSpan(Alignment == CharAlignment.Left ? 0 : _sb.Length - length));
        _length = _sb.Length;
        _cache = null;
    }

    public override string ToString() => _cache ??= new(Characters);
}
