namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The place for removing the developers' tools from real players' games. There are none yet.</summary>
public sealed class UpdateCheatsTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
