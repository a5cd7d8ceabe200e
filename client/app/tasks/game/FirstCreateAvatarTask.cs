namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The place for drawing the portraits of the player's heroes ahead of time. Without a photo studio there is nothing to draw.</summary>
public sealed class FirstCreateAvatarTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
