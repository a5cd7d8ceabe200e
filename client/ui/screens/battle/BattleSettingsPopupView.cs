namespace Korvo.UI.Window;

using Korvo.App;
using Korvo.Const;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The settings that can be changed during a battle, and the button that leaves the battle.</summary>
public sealed class BattleSettingsPopupView : BaseWindow
{
    [Authored("hideDamage")]
    Toggle _hideDamageToggle;

    [Authored("audio")]
    Slider _audioSlider;

    [Authored("music")]
    Slider _musicSlider;

    [Authored("sfx")]
    Slider _sfxSlider;
    ClientSettingsController _settings;
    TimeoutsStorage _timeouts;

    [Inject]
    void Construct(ClientSettingsController settings, TimeoutsStorage timeouts)
    {
        _settings = settings;
        _timeouts = timeouts;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _hideDamageToggle.IsOn = _settings.GetValueBool(ClientSettingType.HideDamage);
        _audioSlider.Value = _settings.GetValueFloat(ClientSettingType.AudioMaster);
        _musicSlider.Value = _settings.GetValueFloat(ClientSettingType.AudioMusic);
        _sfxSlider.Value = _settings.GetValueFloat(ClientSettingType.AudioSFX);
    }

    public void HideDamageChange() => _settings.ChangeSetting(ClientSettingType.HideDamage, _hideDamageToggle.IsOn);

    public void SetAudioVolume() => _settings.ChangeSetting(ClientSettingType.AudioMaster, _audioSlider.Value);

    public void SetMusicVolume() => _settings.ChangeSetting(ClientSettingType.AudioMusic, _musicSlider.Value);

    public void SetSFXVolume() => _settings.ChangeSetting(ClientSettingType.AudioSFX, _sfxSlider.Value);

    /// <summary>Leaves the battle. The player must confirm, unless he has chosen not to be asked for a while.</summary>
    public void LeaveBattle()
    {
        bool mustConfirm = _timeouts.IsEnded(TimeoutType.LeaveBattle);
        if (mustConfirm)
        {
            // Only one of them opens the confirmation: the first one from this popup, the second one if a battle screen
            // has just replaced it.
            Raise(SHOW_BATTLE_CLOSE_POPUP);
            Raise(BATTLE_BACK);
        }
        else
        {
            Raise(BATTLE_LEAVE_OK);
        }
    }
}
