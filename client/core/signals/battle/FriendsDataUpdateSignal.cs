namespace Korvo.Core.Signals;

/// <summary>The list of friends has changed.</summary>
public sealed class FriendsDataUpdateSignal : IGameSignal;
