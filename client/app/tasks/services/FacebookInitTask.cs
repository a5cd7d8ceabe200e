namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The place for the social network's own part in the game. This platform has none.</summary>
public sealed class FacebookInitTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
