namespace Korvo.Core.Signals;

/// <summary>The server has answered the hand-over of a citizen's item.</summary>
public sealed class RequestCompleteSignal : IGameSignal;
