namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Says whether a window has used the press of the back button.</summary>
public sealed class BackButtonAnswerMessage(bool isBackButtonHandledByView) : ChannelMessage
{
    public bool IsBackButtonHandledByView => isBackButtonHandledByView;
}
