namespace ClientOnly.SandTable.Data;

/// <summary>One actor on the sand table: a player, or a soldier of a city's garrison.</summary>
public class ActorData
{
}
