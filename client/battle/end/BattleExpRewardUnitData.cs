namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>
/// The experience that a hero has gained in a battle. It is shown by a bar that fills once per level.
/// </summary>
public sealed class BattleExpRewardUnitData(PlayerUnit unitData) : IDisposable
{
    /// <summary>The duration of a bar's animation on the result screen, in seconds.</summary>
    internal const float BarTime = 0.65f;

    long _currentExp;
    int _currentCapIndex;
    float _expValueOnStartAnimation;
    Timer _timerUnit;

    public PlayerUnit UnitData => unitData;
    public long TotalGainedExp { get; private set; }
    public long CurrentExpBefore { get; private set; }
    public long CurrentExpAfter { get; private set; }

    /// <summary>The experience that each level requires, beginning with the level before the battle.</summary>
    public List<long> ExpCap { get; private set; }
    public float ExpProgressBeforeAnimation { get; private set; }
    public string LevelTooltip => unitData.LevelTooltip;
    public bool IsNeedAnimate => TotalGainedExp > 0;

    /// <summary>
    /// True if the hero is not among the winners on the field, because he left it in an earlier round.
    /// </summary>
    public SpecialReactiveProperty<bool> IsAway { get; } = new(false);

    // The values that the animation currently shows.
    public SpecialReactiveProperty<bool> IsMaxLevelReached { get; } = new(false);
    public SpecialReactiveProperty<bool> IsLevelUp { get; } = new(false);
    public SpecialReactiveProperty<int> CurrentLevel { get; } = new(0);
    public SpecialReactiveProperty<float> ExpProgress { get; } = new(0);
    public SpecialReactiveProperty<string> ExpProgressText { get; } = new("");
    public SpecialReactiveProperty<bool> IsLevelRequirementComplete { get; } = new(false);

    long RequiredExp => ExpCap[_currentCapIndex];
    bool HasNextLevel => _currentCapIndex + 1 < ExpCap.Count;

    /// <summary>Sets the experience that the hero has gained, and prepares the bar for its animation.</summary>
    public void AddExpData(UnitExpRewardModel record)
    {
        TotalGainedExp = record.TotalGainedExp;
        CurrentExpBefore = record.CurrentExpBefore;
        CurrentExpAfter = record.CurrentExpAfter;
        ExpCap = record.ExpCap is { Count: > 0 } ? record.ExpCap : [unitData.ExpNeed];

        _currentCapIndex = 0;
        UpdateExpProgress(CurrentExpBefore);
        ExpProgressBeforeAnimation = ExpProgress.Value;
        CurrentLevel.Value = record.CurrentLevelBefore;
        UpdateMaxLevelReachebility();
    }

    public void AnimateExpProgressBar()
    {
        if (!IsNeedAnimate)
            return;
        _expValueOnStartAnimation = _currentExp;
        _timerUnit = Timer.StartTimer(BarTime, OnAnimationProgress, OnAnimationEnded);
    }

    public void Dispose() => _timerUnit?.Dispose();

    /// <summary>Converts elapsed time to progress, both from 0 to 1: fast at first, then slower.</summary>
    internal static float Ease(float time) => Math.Clamp(1 - (1 - time) * (1 - time), 0, 1);

    void OnAnimationProgress(float time)
    {
        float value = float.Lerp(_expValueOnStartAnimation, HasNextLevel ? RequiredExp : CurrentExpAfter, Ease(time));
        if ((long)value != _currentExp)
            UpdateExpProgress((long)value);

        // Unlike the text, the bar does not move in whole numbers.
        ExpProgress.Value = value / Math.Max(RequiredExp, 1);
    }

    void OnAnimationEnded()
    {
        _timerUnit = null;
        if (HasNextLevel)
        {
            _currentCapIndex++;
            CurrentLevel.Value++;
            IsLevelUp.Value = true;
            UpdateExpProgress(0);
            bool isExperienceLeft = CurrentLevel.Value != unitData.Level || CurrentExpAfter != 0;
            if (isExperienceLeft)
                AnimateExpProgressBar();
        }
        UpdateMaxLevelReachebility();
    }

    void UpdateExpProgress(long exp)
    {
        _currentExp = exp;
        ExpProgress.Value = (float)exp / Math.Max(RequiredExp, 1);
        ExpProgressText.Value = $"{exp}/{RequiredExp}";
    }

    void UpdateMaxLevelReachebility()
    {
        // The hero already has his new level, because the server sends the player's data before the result.
        bool isPresentLevel = CurrentLevel.Value == unitData.Level;
        IsMaxLevelReached.Value = isPresentLevel && unitData.IsMaxLevelReached;
        IsLevelRequirementComplete.Value = !isPresentLevel || unitData.IsLevelRequirementComplete;
    }
}
