namespace Korvo.Core.Signals;

/// <summary>The texts have changed. All components that show a text must request it again.</summary>
public sealed class LocalizationUpdateSignal : IGameSignal;
