namespace Korvo.Core.Signals;

/// <summary>The loading screen has faded out. Raised as null.</summary>
public sealed class SplashScreenHidedSignal : IGameSignal;
