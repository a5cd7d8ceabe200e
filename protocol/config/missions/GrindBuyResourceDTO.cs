namespace Korvo.Game.DTO;

/// <summary>A resource of a repeatable battle that can also be bought.</summary>
public sealed class GrindBuyResourceDTO
{
    public string ResourceId;
    public string TemplateId;
    public List<ShortItemDto> Price = [];
    public List<ShortItemDto> Requirements = [];
}
