namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Waits until any screen has opened and its animations have ended.</summary>
[Unused]
public sealed class WaitAnyUINodeTask : WaitUINodeTask
{
    public WaitAnyUINodeTask(UIMessenger uiMessenger, GameMessenger gameMessenger)
        : base(uiMessenger, gameMessenger) => Init(ANY_NODE);
}
