namespace Korvo.Game.DTO;

/// <summary>A slot for skins, and the requirements for using it.</summary>
public sealed class CustomizationSlotTemplate
{
    public string Id;
    public string VisualId;
    public List<ShortItemDto> Requirements = [];
}
