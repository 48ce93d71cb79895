namespace ClientOnly.UI;

/// <summary>A record that <see cref="ReferencePool"/> keeps for its next user.</summary>
public interface IReference
{
    /// <summary>Lets go of everything; called when the record is given back.</summary>
    void Clear();
}
