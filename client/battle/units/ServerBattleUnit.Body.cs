namespace Korvo.Battle.BattleUnit;

using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Presentation;

// The model and the sounds of a unit.
public sealed partial class ServerBattleUnit
{
    const string UseGradient = "_UseColorGradient";
    const string GradientColor = "_GradientColor";

    static readonly Color Orange = new(1, 0.3f, 0);

    Renderer[] _meshParts;

    /// <summary>Whether the rules of the game hide the unit. False if it is only hidden while it is loading.</summary>
    bool _isUnitHidden;

    public Transform BodyNode => _points.Transform;

    public IPositioned AttackPoint => _points.AttackPointPositioned;

    public ArmorAudioType UnitAudioType => _audioGroupGetter.AudioType;

    /// <summary>A colour that is computed from the unit's id.</summary>
    public Color DebugColor
    {
        get
        {
            string digits = $"{Math.Abs((long)Animator.GetStateHash(Uid)):000}";
            return new(DigitToFraction(digits[0]), DigitToFraction(digits[1]), DigitToFraction(digits[2]));
        }
    }

    /// <summary>Whether the unit belongs to a human opponent, so that it is hidden until the fight begins.</summary>
    bool IsHumanOpponent => _battleModel.IsPvPBattle && Team == TeamAttitude.Enemy;

    /// <param name="isServiceHide">True if the unit is only hidden while it is loading.</param>
    public void HideEntity(bool isServiceHide)
    {
        if (!isServiceHide)
            _isUnitHidden = true;
        SetRenderers(isEnabled: false);
    }

    /// <param name="isServiceShow">True if the unit has loaded. In stealth, it then stays hidden.</param>
    public void ShowEntity(bool isServiceShow)
    {
        if (!isServiceShow)
            _isUnitHidden = false;
        if (!_isUnitHidden)
            SetRenderers(isEnabled: true);
    }

    /// <summary>Marks the unit as the target of the hero who is being placed.</summary>
    public void SetGradient(bool isEnabled)
    {
        foreach (var part in ModelRenderers.Where(part => part))
        foreach (var material in part.Materials.Where(material => material.HasProperty(UseGradient)))
        {
            material.SetFloat(UseGradient, isEnabled ? 1 : 0);
            material.SetColor(GradientColor, Orange);
        }
    }

    /// <summary>
    /// The renderers of the unit's model, without those of the effects that are attached to the unit.
    /// </summary>
    Renderer[] ModelRenderers =>
        _meshParts ??= Array.FindAll(
            BodyNode.Object.GetComponentsInChildren<Renderer>(),
            part => part.Object.GetComponentInParent<BaseFxBehaviour>() == null
        );

    void SetRenderers(bool isEnabled)
    {
        foreach (var part in ModelRenderers)
        {
            if (part)
                part.Enabled = isEnabled;
            else
                VantorLog.LogError(
                    LogCategory.BATTLE,
                    "There is unknown renderer!",
                    new() { EngineContext = RootObject }
                );
        }
    }

    void SubscribeToBody()
    {
        Subscribe<BattleUnitSpawnedCompleteSignal>(OnModelLoaded);
        Subscriptions.Add(
            _animationDriver.HideBoneObservable.Subscribe(bone => _points.GetPoint(bone)?.Object.SetActive(false))
        );
        Subscriptions.Add(
            _animationDriver.ShowBoneObservable.Subscribe(bone => _points.GetPoint(bone)?.Object.SetActive(true))
        );

        _unitMessenger.Subscribe<OwnUnitPlaySoundGroup>(signal =>
            Messenger.RaiseEvent(
                new PlayAudioGroupSignal(BodyNode, signal.SoundEvent, parameter: null, isTrackingEnabled: false)
            )
        );
        _unitMessenger.Subscribe<OwnUnitPlayArmorDependGroup>(signal => PlayImpact(signal.SoundEvent, this));
        _unitMessenger.Subscribe<OwnUnitPlayEnemyArmorDependGroup>(signal =>
            PlayImpact(signal.SoundEvent, _attackTarget.Value)
        );
    }

    void PlayImpact(EventReference sound, IAttackTarget target)
    {
        if (target == null)
            return;

        Messenger.RaiseEvent(
            new PlayAudioGroupSignal(
                target.BodyNode,
                sound,
                BattleAudio.GetImpactParameter(target.UnitAudioType),
                isTrackingEnabled: false
            )
        );
    }

    void OnModelLoaded(BattleUnitSpawnedCompleteSignal signal)
    {
        if (signal.BattleUnit != this)
            return;

        _meshParts = null; // The renderers may have been cached before the model had loaded.

        bool isBeforeFight = Status is BattleStatus.Init or BattleStatus.Prepare or BattleStatus.WaitingForOpponent;
        if (IsHumanOpponent && isBeforeFight)
            _isUnitHidden = true;
        if (_isUnitHidden)
            SetRenderers(isEnabled: false);

        var animations = _points.GetComponent<AnimatorControllerLoader>();
        if (animations == null || animations.IsAnimatorReady.Value)
            return;

        // Hides the unit until its animations have loaded.
        HideEntity(isServiceHide: true);
        Subscriptions.Add(
            animations.IsAnimatorReady.OnlySubscribe(isReady =>
            {
                if (isReady)
                    ShowEntity(isServiceShow: true);
            })
        );
    }

    static float DigitToFraction(char digit) => (digit - '0') / 10f;
}
