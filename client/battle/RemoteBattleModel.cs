namespace Korvo.Battle.Model;

using Korvo.Core;

/// <summary>The state of a battle as the server has told it.</summary>
public sealed class RemoteBattleModel
{
    /// <summary>The round, counted from 1; 0 until the server has spoken.</summary>
    public SpecialReactiveProperty<int> CurrentStep { get; } = new(0);
}
