namespace Korvo.Game.Technology;

/// <summary>The technologies of one tab.</summary>
public sealed class TechnologyTree(string treeId, List<TechnologyItem> technologyItems)
{
    public string TreeId => treeId;
    public List<TechnologyItem> TechnologyItems => technologyItems;
}
