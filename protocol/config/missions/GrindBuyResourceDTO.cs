namespace Korvo.Game.DTO;

/// <summary>A resource from expeditions that the player can also buy.</summary>
public sealed class GrindBuyResourceDTO
{
    public string ResourceId;
    public string TemplateId;
    public List<ShortItemDto> Price = [];
    public List<ShortItemDto> Requirements = [];
}
