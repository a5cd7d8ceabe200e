namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Sent when the player has pressed the back button. If no window uses the press, the navigation goes back.
/// </summary>
public sealed class BackButtonMessage : ChannelMessage;
