namespace Korvo.Game.DTO;

/// <summary>An amount of something: a price, a reward, an ingredient.</summary>
public class ShortItemDto
{
    public ItemType Type;
    public string Id;
    public long Value;
}

/// <summary>An ingredient that must have at least a given rarity.</summary>
public sealed class ShortItemDtoWithRarity : ShortItemDto
{
    public Rarity MinimalRarity;
}
