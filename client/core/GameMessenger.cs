namespace Korvo.Core;

/// <summary>The bus of the whole client, from one start to the next restart.</summary>
public sealed class GameMessenger : Messenger<IGameSignal>;
