namespace Korvo.Core.Signals;

/// <summary>Memory is low: pictures that nothing shows are released.</summary>
public sealed class ReleaseSpritesSignal : IGameSignal;
