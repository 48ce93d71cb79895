namespace CSCommon.Box.Data;

/// <summary>One of the special items, with the weight of all up to and including it.</summary>
public record BoxSpecialItemData(int ItemId, int Weight);
