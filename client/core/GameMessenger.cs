namespace Korvo.Core;

/// <summary>The event bus of the whole client. A restart of the game creates a new one.</summary>
public sealed class GameMessenger : Messenger<IGameSignal>;
