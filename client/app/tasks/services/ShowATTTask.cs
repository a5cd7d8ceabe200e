namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Does nothing here. Some phones ask the player for permission to track him.</summary>
public sealed class ShowATTTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
