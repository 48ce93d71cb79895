using CSCommon.Buff.Data;

namespace CSCommon.Buff;

/// <summary>Changes the attributes of part of a unit's troop and takes the change back.</summary>
public class ChangePropertyHandler
{
    public void ChangeProperty(bool isAdded, RoleData role, BuffData.TargetEnum target, PropertiesRecorder recorder, BuffData.PropertyInfo?[] properties)
    {
    }
}
