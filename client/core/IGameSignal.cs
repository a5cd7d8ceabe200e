namespace Korvo.Core;

/// <summary>What all signals of the <see cref="GameMessenger"/> derive from.</summary>
public abstract class IGameSignal;
