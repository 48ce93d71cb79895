namespace CSCommon.Stage;

/// <summary>A mode that wants its battles seen otherwise than from above the own troop, at the size of its formation.</summary>
public interface ICameraSetup
{
    /// <summary>The camera stands still over this place.</summary>
    fix2? FrozenCameraPosition => null;

    /// <summary>Half the height of a picture that never zooms; 0 for one that does.</summary>
    fix FixedCameraSize => fix.Zero;

    /// <summary>Added to every size.</summary>
    fix CameraSizeOffset => fix.Zero;

    /// <summary>Instead of the formation's; 0 for none.</summary>
    fix ForcedCameraSize => fix.Zero;
}
