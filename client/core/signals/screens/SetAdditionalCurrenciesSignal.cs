namespace Korvo.Core.Signals;

/// <summary>Adds currencies to the usual ones in the currency bar. An empty list removes them again.</summary>
public sealed class SetAdditionalCurrenciesSignal(List<string> currencies) : IGameSignal
{
    public readonly List<string> Currencies = currencies;
}
