namespace Korvo.Remote;

/// <summary>The reply with a preview of a hero: with another item, or at a higher level or rarity.</summary>
public sealed class TryOnItemCallbackModel : RemoteModel
{
    public PlayerUnitDto Unit;
    public string ArtifactId;
}

public sealed class TryOnSkinCallbackModel : RemoteModel
{
    public PlayerUnitDto Unit;
    public string SkinId;
    public string UnitId;
    public string ItemId;
}
