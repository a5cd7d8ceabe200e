namespace Korvo.Game.DTO;

/// <summary>The player's amount of a currency, and its limit.</summary>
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
