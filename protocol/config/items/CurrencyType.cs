namespace Korvo.Game.DTO;

/// <summary>The kinds of currencies.</summary>
public enum CurrencyType
{
    Coin,
    Recipe,
    Hidden,
    Spell,
    RarityToken,
}
