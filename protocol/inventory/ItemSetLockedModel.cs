namespace Korvo.Remote;

/// <summary>Locks items, so that they cannot be sold or used up, or unlocks them.</summary>
public sealed class ItemSetLockedModel : RemoteRequest
{
    public string ArtifactId;
    public List<string> ArtifactIds;
    public ItemType ItemType;
    public bool Locked;
}
