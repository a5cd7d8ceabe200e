namespace Korvo.Game.DTO;

/// <summary>A technology with the prices and requirements of all its levels in one record.</summary>
public sealed class TechnologyTemplateDto
{
    public string Id;
    public int Row;
    public int Column;
    public int MaxLevel;
    public string Icon;
    public string NameKey;
    public string DescriptionKey;
    public List<List<ShortItemDto>> Price = [];
    public List<List<ShortItemDto>> Requirements = [];
    public List<string> ConnectedTo = [];
}
