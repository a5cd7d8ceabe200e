namespace Korvo.Game.DTO;

/// <summary>A slot for skins, and its requirements.</summary>
public sealed class CustomizationSlotTemplate
{
    public string Id;
    public string VisualId;
    public List<ShortItemDto> Requirements = [];
}
