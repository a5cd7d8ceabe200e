namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The player has pressed the back button. A window may use it; otherwise the navigation goes back.</summary>
public sealed class BackButtonMessage : ChannelMessage;
