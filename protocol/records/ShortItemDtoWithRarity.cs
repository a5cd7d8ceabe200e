namespace Korvo.Game.DTO;

/// <summary>An ingredient that must have at least a given rarity.</summary>
public sealed class ShortItemDtoWithRarity : ShortItemDto
{
    public Rarity MinimalRarity;
}
