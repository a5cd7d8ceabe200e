namespace Korvo.Game.DTO;

/// <summary>How much of a currency the player has, and may have.</summary>
public sealed class PlayerCurrencyDto
{
    public int Count;
    public int Limit;
    public string Id;

    public PlayerCurrencyDto(string id) => Id = id;

    public PlayerCurrencyDto(PlayerCurrencyDto other)
    {
        Id = other.Id;
        Count = other.Count;
        Limit = other.Limit;
    }
}
