namespace Korvo.Settings.Content;

/// <summary>How items look and sound.</summary>
public sealed class ArtifactsConfig
{
    public List<ArtifactConfig> Artifacts = [];

    public ArtifactConfig GetArtifact(string artifactId) => Artifacts.Find(x => x.Id == artifactId);
}
