namespace Korvo.Remote.RemoteData;

/// <summary>Equips an item, removes it, or only tries it on. The event decides which.</summary>
public sealed class ModeHeroArtifactData : IdFirstRequest
{
    public string UnitId;
    public string ArtifactId;

    /// <summary>"unit" for a hero, or "worker".</summary>
    public string UnitType;
}
