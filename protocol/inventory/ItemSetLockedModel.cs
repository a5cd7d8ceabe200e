namespace Korvo.Remote;

/// <summary>Protects items from being sold or used up, or no longer.</summary>
public sealed class ItemSetLockedModel : RemoteRequest
{
    public string ArtifactId;
    public List<string> ArtifactIds;
    public ItemType ItemType;
    public bool Locked;
}
