namespace Korvo.Core.Signals;

/// <summary>The player sells these items.</summary>
public sealed class SellItemSignal : IGameSignal
{
    public List<string> ItemsToSell = [];
    public int CurrencyCount;
}
