namespace Korvo.Core.Signals;

using Korvo.UI;

/// <summary>A change of screens has ended.</summary>
public sealed class NodeTransitionSignal(EnterNodeMessage nodeMessage) : IGameSignal
{
    public readonly EnterNodeMessage NodeMessage = nodeMessage;
}
