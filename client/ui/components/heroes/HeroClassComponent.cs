/*
 * Shows the icon, optional backgrounds, name and text colour that belong to a hero's class role.
 * SetOutput stops a running animation, restores the resting look, fills in the new class through
 * Show and then, if the same hero now has another role, plays a transition over it. The name is
 * kept as a translation key, so a localization signal can rewrite it without a new hero.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows a hero's class, with an animation when the class of the same hero changes.</summary>
public sealed class HeroClassComponent : Component
{
    [Authored("icon")]
    ImageComponent _originalClassIcon;

    [Authored("background"), Optional]
    ImageComponent _originalClassBackgroundIcon;

    [Authored("infoBackground"), Optional]
    ImageComponent _originalClassInfoBackgroundIcon;

    [Authored("title")]
    UniversalTextComponent _className;

    [Authored("group")]
    CanvasGroup _classCanvasGroup;

    [Authored("flash")]
    CanvasGroup _changeIconFX;

    [Authored("rays")]
    CanvasGroup _changeIconBackgroundFX;
    float _changeIconFXFadeSpeed = 0.3f;

    GameMessenger _gameMessenger;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    /// <summary>
    /// Compared with the next hero, so that switching from one hero to another does not animate; it
    /// starts as null, so the first hero does not animate either.
    /// </summary>
    PlayerUnit _lastUnit;
    UnitRoleTemplateDTO _lastRole;
    Sequence _animationSequence;
    string _usedClassName = "";

    [Inject]
    void Construct(GameMessenger gameMessenger, SpecialReactiveProperty<ClientConfigs> configs)
    {
        _gameMessenger = gameMessenger;
        _clientConfigs = configs;
    }

    protected override void Created()
    {
        _gameMessenger.Subscribe<LocalizationUpdateSignal>(WriteName);
        InitState();
    }

    protected override void Destroyed() => _gameMessenger?.Unsubscribe<LocalizationUpdateSignal>(WriteName);

    /// <summary>Shows a hero's class; anything but a hero is ignored.</summary>
    public void SetOutput(object value)
    {
        if (value is not PlayerUnit hero)
            return;

        // A killed sequence can leave alphas and scales halfway, so the resting values are set
        // again before the new class is shown.
        _animationSequence?.Kill();
        InitState();
        Show(hero.ClassRole);

        bool hasChanged = hero == _lastUnit && IsRolesDifferent(hero.ClassRole, _lastRole);
        if (hasChanged)
            PlayChange();
        _lastUnit = hero;
        _lastRole = hero.ClassRole;
    }

    [Unused]
    public void ResetState()
    {
        InitState();
        _className.SetText("");
        _originalClassIcon.UpdateIcon(null);
    }

    /// <summary>Also returns true if there is no current role.</summary>
    public static bool IsRolesDifferent(UnitRoleTemplateDTO currentRole, UnitRoleTemplateDTO originalRole) =>
        currentRole == null || currentRole.Id != originalRole?.Id;

    [Unused]
    public UnitRoleConfig GetOriginalRoleCOnfig(PlayerUnit hero) =>
        hero.OriginalClassRole is { } role
            ? _clientConfigs.Value.UnitRolesConfig.GetRoleByUnitRoleName(role.UnitClass)
            : null;

    public void UpdateClassColor(Color color) => _className.SetColor(color);

    /// <summary>
    /// Sets the values at which PlayChange ends: both effects invisible, the class group opaque,
    /// the icon at normal size. The scale of the rays is left out because PlayChange sets it before
    /// each run.
    /// </summary>
    void InitState()
    {
        _changeIconFX.Alpha = 0;
        _changeIconBackgroundFX.Alpha = 0;
        _classCanvasGroup.Alpha = 1;
        _originalClassIcon.Transform.LocalScale = Vector3.One;
    }

    void Show(UnitRoleTemplateDTO role)
    {
        var config = _clientConfigs.Value.UnitRolesConfig.GetRoleByUnitRoleName(role?.UnitClass);
        _originalClassIcon.UpdateIcon(config.UnitClassIcon?.ToString());
        _originalClassBackgroundIcon?.UpdateIcon(config.UnitClassBackgroundIcon?.ToString());
        _originalClassInfoBackgroundIcon?.UpdateIcon(config.UnitInfoBackgroundIcon?.ToString());
        _usedClassName = role?.Name ?? "";
        WriteName(null);
        UpdateClassColor(config.UnitClassTextColor);
    }

    /// <summary>
    /// Serves both as a signal handler and as a direct call with null, since the signal is not
    /// read; an empty key skips translation.
    /// </summary>
    void WriteName(LocalizationUpdateSignal signal) =>
        _className.SetText(_usedClassName == "" ? "" : _usedClassName.Translate());

    /// <summary>
    /// Runs after Show, so the new class is already in place and fades in from alpha 0. With a time
    /// of 0.3, the flash brightens and the rays grow from half size until 0.3 s; then both fade out
    /// while the icon shrinks from 1.1 to 1, ending at 0.6 s.
    /// </summary>
    void PlayChange()
    {
        float time = _changeIconFXFadeSpeed;
        _changeIconBackgroundFX.Alpha = 1;
        _classCanvasGroup.Alpha = 0;
        _changeIconBackgroundFX.Transform.LocalScale = new(0.5f);
        _originalClassIcon.Transform.LocalScale = new(1.1f);
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .OnEnd(() => _animationSequence = null)
            .Insert(0, _changeIconBackgroundFX.Transform.ScaleTo(1, time, Ease.OutSine))
            .Insert(0, _changeIconFX.FadeTo(1, time, Ease.OutSine))
            .Insert(0, _classCanvasGroup.FadeTo(1, time, Ease.OutSine))
            .Insert(time, _changeIconBackgroundFX.FadeTo(0, time, Ease.OutSine))
            .Insert(time, _changeIconFX.FadeTo(0, time, Ease.OutSine))
            .Insert(time, _originalClassIcon.Transform.ScaleTo(1, time));
    }
}
