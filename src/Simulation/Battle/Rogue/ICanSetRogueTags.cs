namespace CSCommon.Rogue;

public interface ICanSetRogueTags : IHasRogueTags
{
    void SetRogueTags(TagData tags);
}
