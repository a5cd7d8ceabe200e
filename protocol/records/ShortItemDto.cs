namespace Korvo.Game.DTO;

/// <summary>An amount of something: a price, a reward, an ingredient.</summary>
public class ShortItemDto
{
    public ItemType Type;
    public string Id;
    public long Value;

    /// <summary>Another amount of the same, with whatever rarities and levels it asks for.</summary>
    public ShortItemDto WithValue(long value)
    {
        var copy = (ShortItemDto)MemberwiseClone();
        copy.Value = value;
        return copy;
    }
}
