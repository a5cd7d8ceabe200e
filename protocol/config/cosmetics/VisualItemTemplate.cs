namespace Korvo.Game.DTO;

/// <summary>A skin, which changes the look of the items in certain slots.</summary>
public sealed class VisualItemTemplate
{
    public string Id;
    public string VisualId;
    public Rarity Rarity;
    public string Slot;
    public List<string> CompatibleSlots = [];
    public List<ShortItemDto> Price = [];
    public List<ShortItemDto> Requirements = [];
    public string MainCategory;
    public string SubCategory;
    public bool IsLimited;
}
