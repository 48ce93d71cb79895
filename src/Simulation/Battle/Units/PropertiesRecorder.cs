/*
 * Keeps a sum per unit and attribute of what was added. StartRecording has to come first; until
 * then recording does nothing and reading finds nothing. The user records amounts, reads them back
 * to undo them, and then deletes the unit's record or clears everything. Dictionaries of deleted
 * records go to a pool for reuse.
 */
namespace CSCommon.Role.Data;

/// <summary>Remembers what an effect added to each unit's attributes, so that exactly that can be taken back.</summary>
public class PropertiesRecorder
{
    /// <summary>Amounts by unit id; whoever records makes both members first.</summary>
    protected Dictionary<uint, Dictionary<Properties.Property, fix>>? ChangedValue;

    protected Stack<Dictionary<Properties.Property, fix>>? PropertyPool;

    protected void StartRecording()
    {
        ChangedValue = [];
        PropertyPool = new();
    }

    public void RecordRoleProperty(uint roleId, Properties.Property key, fix amount)
    {
        if (ChangedValue == null || PropertyPool == null)
            return;
        if (!ChangedValue.TryGetValue(roleId, out Dictionary<Properties.Property, fix>? amounts))
        {
            amounts = PropertyPool.TryPop(out Dictionary<Properties.Property, fix>? free) ? free : [];
            // Pooled dictionaries come back with their old amounts, so they are emptied here.
            amounts.Clear();
            ChangedValue.Add(roleId, amounts);
        }
        amounts.TryGetValue(key, out fix recorded);
        // Amounts add up: recording 5 and then 3 for one key leaves 8 to take back.
        amounts[key] = recorded + amount;
    }

    public bool ReadRoleProperty(uint roleId, Properties.Property key, out fix amount)
    {
        amount = fix.Zero;
        if (ChangedValue == null || !ChangedValue.TryGetValue(roleId, out Dictionary<Properties.Property, fix>? amounts))
            return false;
        // A missing key gives zero, yet the result is still true: it tells that the unit has a
        // record, not that this attribute does.
        amounts.TryGetValue(key, out amount);
        return true;
    }

    public void DeleteRecordProperty(uint roleId)
    {
        if (ChangedValue != null && ChangedValue.Remove(roleId, out Dictionary<Properties.Property, fix>? amounts))
            PropertyPool!.Push(amounts);
    }

    /// <summary>These attributes of the unit were set anew, so there is nothing to take back from them.</summary>
    public void DeleteRecordProperty(uint roleId, Predicate<Properties.Property> isSetAnew)
    {
        if (ChangedValue == null || !ChangedValue.TryGetValue(roleId, out Dictionary<Properties.Property, fix>? amounts))
            return;
        // Removing during the walk is allowed, as Dictionary.Remove does not invalidate the
        // enumerator; adding would.
        foreach (Properties.Property key in amounts.Keys)
        {
            if (isSetAnew(key))
                amounts.Remove(key);
        }
    }

    public virtual void Clear()
    {
        if (ChangedValue == null || PropertyPool == null)
            return;
        // The dictionaries are pooled before the outer one is emptied, or they would be lost for
        // reuse.
        foreach (Dictionary<Properties.Property, fix> amounts in ChangedValue.Values)
            PropertyPool.Push(amounts);
        ChangedValue.Clear();
    }
}
