namespace Korvo.Game.DTO;

/// <summary>A chest, and its possible contents.</summary>
public sealed class ChestTemplateDto
{
    public string Id;
    public string VisualId;
    public int Level;
    public Rarity Rarity;
    public string MainCategory;
    public string SubCategory;

    /// <summary>A text for <see cref="ChestLoot"/>.</summary>
    public string PossibleLoot;
    public string Name;
    public string Description;
    public string Icon;
}
