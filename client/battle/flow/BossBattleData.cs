namespace Korvo.Battle.Model;

using Korvo.Core;

/// <summary>What the bar of a boss shows.</summary>
public sealed class BossBattleData
{
    public SpecialReactiveProperty<int> WoundsCount { get; } = new(0);

    /// <summary>From 0 to 1.</summary>
    public SpecialReactiveProperty<float> HPInPercents { get; } = new(0);
    public string Name { get; set; }
}
