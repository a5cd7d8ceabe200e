namespace Korvo.Core.Signals;

using Korvo.UI;

/// <summary>The change to another screen has ended.</summary>
public sealed class NodeTransitionSignal(EnterNodeMessage nodeMessage) : IGameSignal
{
    public readonly EnterNodeMessage NodeMessage = nodeMessage;
}
