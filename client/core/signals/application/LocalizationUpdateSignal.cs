namespace Korvo.Core.Signals;

/// <summary>The texts have changed: whoever shows one looks it up again.</summary>
public sealed class LocalizationUpdateSignal : IGameSignal;
