/*
 * Holds a pattern's ids, categories and price, which starts as an empty list.
 */
namespace Korvo.Game.DTO;

/// <summary>A pattern painted on shields.</summary>
public sealed class PatternTemplateDto
{
    public string Id;
    public string VisualId;
    public string MainCategory;
    public string SubCategory;
    public List<ShortItemDto> Price = [];
}
