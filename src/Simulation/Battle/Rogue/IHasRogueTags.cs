namespace CSCommon.Rogue;

public interface IHasRogueTags
{
    TagData TagData { get; }
}
