namespace CSCommon.GroupAdapter.Data;

/// <summary>Which units a search in a range returns.</summary>
public enum FindAllType
{
    None = 0,
    Hero = 1,
    Solider = 2,
}
