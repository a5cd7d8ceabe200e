/*
 * Finds an item's config by its id.
 */
namespace Korvo.Settings.Content;

public sealed class ArtifactsConfig
{
    public List<ArtifactConfig> Artifacts = [];

    /// <summary>
    /// Null for an unknown id, so callers must check.
    /// </summary>
    public ArtifactConfig GetArtifact(string artifactId) => Artifacts.Find(x => x.Id == artifactId);
}
