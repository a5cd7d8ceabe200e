namespace Korvo.Game.DTO;

/// <summary>A dye on one colour layer of an item.</summary>
public sealed class DyeCustomizationShortItemDto : ShortItemDto
{
    public int LayerIndex;
}
