namespace Korvo.Core.Signals;

/// <summary>A hero was equipped with another item.</summary>
public sealed class HeroEquipSignal(string heroId, string artifactId, string itemTemplate) : IGameSignal
{
    public readonly string HeroId = heroId;
    public readonly string ArtifactId = artifactId;
    public readonly string ItemTemplate = itemTemplate;
}
