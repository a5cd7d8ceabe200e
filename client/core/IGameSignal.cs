namespace Korvo.Core;

/// <summary>The base of all signals of the <see cref="GameMessenger"/>.</summary>
public abstract class IGameSignal;
