namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The answer to a <see cref="BackButtonMessage"/>: whether a window has used the press.</summary>
public sealed class BackButtonAnswerMessage(bool isBackButtonHandledByView) : ChannelMessage
{
    public bool IsBackButtonHandledByView => isBackButtonHandledByView;
}
