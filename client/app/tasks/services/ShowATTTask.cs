namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Some phones ask whether the player may be tracked. This platform does not.</summary>
public sealed class ShowATTTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
