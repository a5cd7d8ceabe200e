namespace Korvo.Game.DTO;

/// <summary>An amount of something: a price, a reward, an ingredient or a requirement.</summary>
public class ShortItemDto
{
    public ItemType Type;
    public string Id;
    public long Value;

    /// <summary>Copies the record with another amount. Other values, such as a minimum rarity, are kept.</summary>
    public ShortItemDto WithValue(long value)
    {
        var copy = (ShortItemDto)MemberwiseClone();
        copy.Value = value;
        return copy;
    }
}
