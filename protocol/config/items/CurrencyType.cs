namespace Korvo.Game.DTO;

/// <summary>What a currency stands for.</summary>
public enum CurrencyType
{
    Coin,
    Recipe,
    Hidden,
    Spell,
    RarityToken,
}
