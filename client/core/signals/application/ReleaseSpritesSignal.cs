namespace Korvo.Core.Signals;

/// <summary>Memory is low. Sprites that are not visible are released.</summary>
public sealed class ReleaseSpritesSignal : IGameSignal;
