namespace Korvo.Core.Signals;

/// <summary>The loading screen appears. Subscribers receive null.</summary>
public sealed class SplashScreenShowedSignal : IGameSignal;
