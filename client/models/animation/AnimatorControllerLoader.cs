namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Settings.Models;

/// <summary>
/// Loads the animator controller for the model in a <see cref="DummyController"/>. The controller depends on the
/// weapons or the type of monster, the sex, and <see cref="AnimType"/>.
/// </summary>
public sealed class AnimatorControllerLoader : Component, IInitializable
{
    const string DefaultLink = "Default";

    [Authored]
    public ModelType AnimType;

    /// <summary>
    /// If true, starts automatically. Otherwise, the code that shows the model calls <see cref="Initialize()"/>.
    /// </summary>
    [Authored]
    bool _isNeedInitialize;

    /// <summary>Null until the object was visible or has a model.</summary>
    Animator _animator;
    SpecialReactiveProperty<AnimatorLinkSettings> _linkSettings;
    IDisposable _settingsSubscription;
    ResourceTask<AnimatorController> _controllerTask;

    public event Action OnControllerLoaded;

    /// <summary>True when the animator has posed the model with its controller for the first time.</summary>
    public SpecialReactiveProperty<bool> IsAnimatorReady { get; } = new();
    public bool IsAnimatorLoaded => _animator?.Controller != null;
    public BaseLinkSettings LinkSetting { get; private set; }
    DummyController Dummy => GetComponent<DummyController>();

    [Inject]
    public void Construct(SpecialReactiveProperty<AnimatorLinkSettings> linkSettings)
    {
        _linkSettings = linkSettings;
        InitializeIfNeed();
    }

    protected override void Created()
    {
        _animator = GetComponent<Animator>();
        InitializeIfNeed();
    }

    /// <summary>Does nothing until both the injection and Created() have happened, in any order.</summary>
    void InitializeIfNeed()
    {
        if (_isNeedInitialize && _linkSettings != null && _animator)
            Initialize();
    }

    /// <summary>
    /// Loads a controller for each new model in the <see cref="DummyController"/>. Further calls have no effect,
    /// because a handler can only subscribe once.
    /// </summary>
    public void Initialize() => Dummy.IsModelLoaded.Subscribe(OnModelChanged);

    void OnModelChanged(bool isLoaded)
    {
        _animator ??= GetComponent<Animator>(); // In a hidden window, Created() has not run yet.
        if (isLoaded)
        {
            LoadController(Dummy.AnimatorOverrideName);
            return;
        }
        CancelLoading();
        _animator.Controller = null;
        IsAnimatorReady.Value = false;
    }

    /// <summary>Loads the controller for the current model.</summary>
    void LoadController(string animatorOverrideName)
    {
        CancelLoading();
        SpecialAvatar.ApplyTo(Object);
        if (Object.GetComponentInChildren<SpecialAnimatorController>(includeInactive: false) is { } special)
            UpdateAnimator(special.ControllerName, new(LinkAnimatorType.Mob, animatorOverrideName));
        else
            UpdateAnimator(GetWeaponControllerName(), new(LinkAnimatorType.Weapon, animatorOverrideName));
    }

    /// <summary>
    /// Sets a certain controller for the current model. If it is null, the controller depends on the model.
    /// </summary>
    [Unused]
    public void Initialize(AnimatorController customController, string animatorOverrideName)
    {
        if (customController == null)
        {
            LoadController(animatorOverrideName);
            return;
        }
        CancelLoading();
        SpecialAvatar.ApplyTo(Object);
        SetAnimController(customController);
    }

    /// <summary>
    /// The name of the controller for the held weapons: the animator names of all weapons, joined by "_".
    /// </summary>
    string GetWeaponControllerName()
    {
        var names = Object
            .GetComponentsInChildren<ChildWeaponData>(includeInactive: false)
            .Select(weapon => weapon.AnimatorName);
        return string.Join('_', names.Where(name => !string.IsNullOrEmpty(name)));
    }

    /// <summary>Loads the controller now, and again whenever the settings are replaced.</summary>
    void UpdateAnimator(string linkName, LinkAnimatorParameters parameters)
    {
        if (linkName == "")
        {
            if (AnimType != ModelType.CityWalking) // People in the streets carry no weapons.
                LogError("ChildWeaponData not found");
            linkName = DefaultLink;
        }
        _settingsSubscription = _linkSettings.Subscribe(settings =>
        {
            if (settings == null)
                return;
            LinkSetting = FindLink(settings, parameters.LinkAnimatorType, linkName);
            var reference = GetReference(parameters.AnimatorOverrideName);
            if (reference.IsContentReferenceCorrect())
                Load(reference);
            else
                LogError($"Reference for {linkName} and type {AnimType} not found");
        });
    }

    static BaseLinkSettings FindLink(AnimatorLinkSettings settings, LinkAnimatorType type, string name)
    {
        if (settings.Find(type, name) is { } link)
            return link;
        LogError($"Controller with name [{name}] not found. Force using first controller.");
        return settings.WeaponLinks.FirstOrDefault();
    }

    /// <summary>
    /// The controller for <see cref="AnimType"/>, for example the one for women if there is one. An override for this
    /// name takes precedence.
    /// </summary>
    ContentReference GetReference(string overrideName)
    {
        var overrideReference = (LinkSetting as WeaponLinkSetting)
            ?.AnimatorOverrides.Find(x => x.Name == overrideName)
            ?.GetAnimator(AnimType);
        return overrideReference.IsContentReferenceCorrect()
            ? overrideReference
            : LinkSetting?.DefaultLinkAnimator.GetAnimator(AnimType);
    }

    void Load(ContentReference reference)
    {
        var replaced = _controllerTask; // Null, unless there are new settings.
        _controllerTask = ResourceManager.Instance.Load<AnimatorController>(reference);
        _controllerTask.OnLoadComplete += AnimatorLoaded;
        replaced?.Release(); // Last, so that the content stays loaded if both are the same.
    }

    void AnimatorLoaded(ResourceTask<AnimatorController> task)
    {
        if (task == _controllerTask && _animator && task.Handle.Result is { } controller)
            SetAnimController(controller);
    }

    void SetAnimController(AnimatorController controller)
    {
        IsAnimatorReady.Value = false;
        _animator.Controller = controller;
        OnControllerLoaded?.Invoke();
    }

    /// <summary>Releases the controller, even if it is still loading, so that the next model does not get it.</summary>
    void CancelLoading()
    {
        _settingsSubscription?.Dispose();
        _controllerTask?.Release();
        _settingsSubscription = null;
        _controllerTask = null;
    }

    protected override void Frame()
    {
        if (!IsAnimatorReady.Value && IsAnimatorLoaded && _animator.IsReady)
            IsAnimatorReady.Value = true;
    }

    protected override void LetGo() => CancelLoading();

    // ---- for screens; without a controller, these do nothing ----

    public void PlayState(string stateName, float normalizedTime = 0) => _animator?.Play(stateName, normalizedTime);

    public void PlayState(int stateHash, float normalizedTime = 0) => _animator?.Play(stateHash, normalizedTime);

    [Unused]
    public void SetAnimatorTrigger(string name) => _animator?.SetTrigger(name);

    public bool IsCurrentStateName(string name) => IsAnimatorLoaded && _animator.IsInState(name);

    public int GetCurrentStateNameHash() => IsAnimatorLoaded ? _animator.StateHash : -1;

    public float GetCurrentAnimationNormalizedTime() => IsAnimatorLoaded ? _animator.NormalizedTime : 0;

    [Unused]
    public void SetAnimationNormalizedTime(float time) => PlayState(GetCurrentStateNameHash(), time);

    static void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
}
