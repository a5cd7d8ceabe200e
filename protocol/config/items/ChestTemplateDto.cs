namespace Korvo.Game.DTO;

/// <summary>A chest and, as one text, what may be in it.</summary>
public sealed class ChestTemplateDto
{
    public string Id;
    public string VisualId;
    public int Level;
    public Rarity Rarity;
    public string MainCategory;
    public string SubCategory;
    public string PossibleLoot;
    public string Name;
    public string Description;
    public string Icon;
}
