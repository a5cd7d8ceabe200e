namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The place for the service that sends messages to the player's device and collects crashes. This platform has none.</summary>
public sealed class FirebaseInitTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
