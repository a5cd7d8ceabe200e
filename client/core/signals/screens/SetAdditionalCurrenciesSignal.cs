namespace Korvo.Core.Signals;

/// <summary>The currency bar shows these currencies besides its own; an empty list removes them.</summary>
public sealed class SetAdditionalCurrenciesSignal(List<string> currencies) : IGameSignal
{
    public readonly List<string> Currencies = currencies;
}
