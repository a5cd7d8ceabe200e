/*
 * Switches a card between its living and dead parts and plays an effect for healing and for
 * resurrection. Each effect is loaded on first use: the loader passes the object to a Show method,
 * which stores it, updates the card and plays it. Later calls reuse the stored object. If loading
 * fails, the card is still updated, only without the effect.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.UI;

/// <summary>The card of a squad member, alive or dead, with the effects of healing and resurrection.</summary>
public sealed class LabyrinthUnitWidget : Component
{
    const float EffectTime = 1;

    [Authored("alive")]
    List<SceneObject> _liveStateObjects = [];

    [Authored("fallen")]
    List<SceneObject> _deadStateObjects = [];

    [Authored]
    ContentReference _resurrectFx;

    [Authored]
    ContentReference _hpBarFx;

    [Authored]
    Transform _resurrectFxContainer;

    [Authored]
    Transform _hpBarFxContainer;

    [Authored("bar")]
    ProgressBarComponent _progressBarComponent;
    BaseUIPrefabLoadLogic _progressBarFxLoader;
    BaseUIPrefabLoadLogic _resurrectFxLoader;
    SceneObject _hpBarFxObject;
    SceneObject _resurrectFxObject;
    float _lastHPValue;

    protected override void Created()
    {
        // The loaders need the authored containers and must exist before the first animation is
        // requested.
        _progressBarFxLoader = new(_hpBarFxContainer, ShowHpBar, isNeedResetRotation: false)
        {
            OnFailed = () => _progressBarComponent.AnimateValue(_lastHPValue),
        };
        _resurrectFxLoader = new(_resurrectFxContainer, ShowResurrection, isNeedResetRotation: false)
        {
            OnFailed = () => SetDeadState(isDead: false),
        };
    }

    protected override void Destroyed()
    {
        _progressBarFxLoader.Clear();
        _resurrectFxLoader.Clear();
    }

    public void SetDeadState(bool isDead)
    {
        // Entries of the lists may be missing, and these are skipped.
        foreach (var part in _liveStateObjects)
            part.OrNull()?.SetActive(!isDead);
        foreach (var part in _deadStateObjects)
            part.OrNull()?.SetActive(isDead);
    }

    /// <param name="value">The current health, from 0 to 1.</param>
    public void AnimateHpBar(float value)
    {
        // Stored before loading starts, because ShowHpBar and OnFailed read the field later. If
        // 0.4 is followed by 0.7 during loading, the bar moves to 0.7.
        _lastHPValue = value;
        if (_hpBarFxObject)
            ShowHpBar(_hpBarFxObject);
        else
            _progressBarFxLoader.Set(_hpBarFx); // Calls ShowHpBar when the effect is loaded.
    }

    void ShowHpBar(SceneObject effect)
    {
        _hpBarFxObject = effect;
        _progressBarComponent.AnimateValue(_lastHPValue);
        Play(effect);
    }

    public void PlayResurrectAnimation()
    {
        if (_resurrectFxObject)
            ShowResurrection(_resurrectFxObject);
        else
            _resurrectFxLoader.Set(_resurrectFx); // Calls ShowResurrection when the effect is loaded.
    }

    void ShowResurrection(SceneObject effect)
    {
        _resurrectFxObject = effect;
        // The living parts appear only now, together with the effect, and not while it is still
        // loading.
        SetDeadState(isDead: false);
        Play(effect);
    }

    static void Play(SceneObject effect)
    {
        effect.SetActive(true);
        // Hides the effect after one second but keeps the object, so that the next call can show
        // it without loading.
        Clock.After(EffectTime, () => effect.SetActive(false), effect);
    }
}
