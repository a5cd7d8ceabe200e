namespace Korvo.Remote.RemoteData;

/// <summary>Gives a hero an item, takes it off, or only tries it on.</summary>
public sealed class ModeHeroArtifactData : IdFirstRequest
{
    public string UnitId;
    public string ArtifactId;
    public string UnitType;
}
