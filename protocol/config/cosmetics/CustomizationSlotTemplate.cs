namespace Korvo.Game.DTO;

/// <summary>A slot that takes skins, and what opens it.</summary>
public sealed class CustomizationSlotTemplate
{
    public string Id;
    public string VisualId;
    public List<ShortItemDto> Requirements = [];
}
