namespace CSCommon.GroupAdapter.Data;

public class GridData
{
    public void UpdatePosition(RoleData role)
    {
    }

    public void Dead(RoleData role)
    {
    }

    public void Clear(RoleData role)
    {
    }
}
