namespace Korvo.Game.DTO;

/// <summary>A dye and what it costs.</summary>
public sealed class DyeTemplateDto
{
    public string Id;
    public string MainCategory;
    public string SubCategory;
    public List<ShortItemDto> Price = [];
    public List<ShortItemDto> Requirements = [];

    public string VisualId => Id;
}
