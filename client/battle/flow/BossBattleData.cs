namespace Korvo.Battle.Model;

using Korvo.Core;

/// <summary>The data for the health bar of a boss.</summary>
public sealed class BossBattleData
{
    public SpecialReactiveProperty<int> WoundsCount { get; } = new(0);

    /// <summary>From 0 to 1.</summary>
    public SpecialReactiveProperty<float> HPInPercents { get; } = new(0);
    public string Name { get; set; }
}
