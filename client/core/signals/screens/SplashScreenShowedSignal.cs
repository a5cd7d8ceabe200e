namespace Korvo.Core.Signals;

/// <summary>The loading screen appears. Raised as null.</summary>
public sealed class SplashScreenShowedSignal : IGameSignal;
