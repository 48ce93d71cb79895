namespace CSCommon.TowerDefenceAI;

/// <summary>Drives one unit.</summary>
public abstract class RoleAIBase
{
    public RoleData Role { get; protected set; } = null!;

    public virtual void Clear() => Role = null!;

    public abstract void Update(fix deltaTime);

    /// <summary>The unit does nothing by itself for some seconds.</summary>
    public virtual void WaitForSeconds(fix seconds)
    {
    }
}
