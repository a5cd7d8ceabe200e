namespace Korvo.Remote;

/// <summary>Shows what a hero would be like with an item, or after the next step.</summary>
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
