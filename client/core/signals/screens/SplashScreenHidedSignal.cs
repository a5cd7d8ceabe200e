namespace Korvo.Core.Signals;

/// <summary>The loading screen has faded out. Subscribers receive null.</summary>
public sealed class SplashScreenHidedSignal : IGameSignal;
