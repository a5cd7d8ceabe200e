namespace Korvo.Game.DTO;

/// <summary>The position of a technology in the research tree.</summary>
public sealed class TechnologySchemeTemplateModel
{
    public string Id;
    public string Tab;
    public int Row;
    public int Column;
    public int MaxLevel;
    public List<string> ConnectedTo = [];
}
