namespace Korvo.Battle.UI;

using Korvo.Engine;
using Korvo.Settings;

/// <summary>
/// The health bar of a boss at the top of the screen. In a clan's boss battle it has layers and is always visible.
/// </summary>
public sealed class BossHPBarController : Component
{
    [Authored]
    FilledProgressBar _clanBossHPBar;

    [Authored]
    FilledProgressBar _commonBossHPBar;

    [Authored]
    SceneObject _commonBossHP;
    UISettings _uiSettings;
    bool _isClanBoss;

    public void Init(UISettings uiSettings, bool isClanBoss)
    {
        _uiSettings = uiSettings;
        _isClanBoss = isClanBoss;
        _clanBossHPBar.Object.SetActive(isClanBoss);
        SetBossHpColors(uiSettings.BattleBossHpSettings.Colors);
    }

    public void SetBossHpColors(Color[] colors) => _clanBossHPBar.SetBossHpColors(colors);

    public void UpdateBossHpColors(int woundsCount) => _clanBossHPBar.UpdateBossHpColors(woundsCount);

    public void SetProgress(float value)
    {
        var settings = _uiSettings.EnemyDamageSetting;
        var bar = _isClanBoss ? _clanBossHPBar : _commonBossHPBar;
        bar.SetValue(value, settings.HPBarUpdateDuration, settings.HPBarUpdateDelay, isUseFillChanger: true);
        if (_isClanBoss)
            return; // The bar of a clan's boss is always visible.

        if (value > 0)
            ShowCommonBossHPBar();
        else
            HideCommonBossHPBar();
    }

    public void ShowCommonBossHPBar() => _commonBossHP.SetActive(true);

    public void HideCommonBossHPBar() => _commonBossHP.SetActive(false);
}
