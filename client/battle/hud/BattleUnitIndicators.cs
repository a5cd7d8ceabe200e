/*
 * Keeps a pooled panel in step with one unit at a time. OnSpawned stores the unit, resets what the
 * last one left behind and subscribes to the unit's own messenger and to the battle's, whose unit
 * signals are filtered by id. The handlers update the bars, level, auras and numbers, while
 * LateFrame makes the panel follow the unit. ApplyStatus decides what is visible from the battle
 * status, the battle type and _canBeVisible. OnDespawned ends the subscriptions and timers before
 * it clears the unit, because their handlers read it.
 */
namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.App;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.Settings.Content;

/// <summary>The panel over a unit. Shows its bars, level and auras, and the damage that it takes.</summary>
public sealed partial class BattleUnitIndicators
    : Component,
        IBattleUnitUIPresenter,
        IPoolFactoryReady<IBattleUnit, IPositioned, UnitMessenger, BattleType>
{
    /// <summary>
    /// Units in row 7 and beyond use _viewPortOffsetLastLine; row 6 still uses the normal offset.
    /// </summary>
    const int LastLine = 7;
    const int HighLevel = 100;
    const float SecondsToFade = 0.5f;
    const float HiddenHeight = 6;
    const float SecondsOfCooldownStep = 0.1f;
    const string HealIcon = "buff_heal";

    [Authored]
    FilledProgressBar _healthBar;

    [Authored]
    FilledProgressBar _energyBar;

    [Authored]
    CanvasGroup _bars;

    [Authored]
    SceneObject _level;

    [Authored]
    SceneObject _teamLevel;

    [Authored]
    SceneObject _enemyLevel;

    [Authored]
    SceneObject _highTeamLevel;

    [Authored]
    SceneObject _highEnemyLevel;

    [Authored]
    SceneObject _swipeArrows;

    [Authored]
    Label _levelText;

    [Authored, Optional]
    ClassCrest _classCrest;

    [Authored]
    GhostUnitSwipeVisualizer _swiper;

    /// <summary>The offset of the panel, as a fraction of the window's size.</summary>
    [Authored]
    Vector2 _viewPortOffset,
        _viewPortOffsetLastLine;

    CameraPositionConverter _converter;
    RemoteBattleModel _battleModel;
    DamageIndicator.PoolFactory _damageFactory;
    BuffIndicator.PoolFactory _buffFactory;
    NumberStack _numbers;
    UISettings _uiSettings;
    BattleMessenger _battleMessenger;
    ClientSettingsController _clientSettings;

    IBattleUnit _unit;
    IPositioned _topPoint;
    BattleType _battleType;
    /// <summary>
    /// Kept so that a change of the protection badge can apply the same status again.
    /// </summary>
    BattleStatus _lastBattleStatus;
    BattleDamageSettings _generalSetting;
    /// <summary>
    /// The newest damage number, to which later hits may be added instead of creating another one.
    /// </summary>
    DamageIndicator _currentDamage;
    CompositeDisposable _subscriptions;
    /// <summary>
    /// The health that the bar shows or is moving to. RefreshHealth compares with it to find the
    /// size of a change.
    /// </summary>
    int _lastOwnerHealth;

    /// <summary>Whether the panel may be visible; false while the unit is still a ghost.</summary>
    bool _canBeVisible;

    /// <summary>Whether the player has enabled debug battles. The level then stays visible during a fight.</summary>
    bool _isDebug;

    public event Action<IPoolDespawnable> ReturnToPoolSignal;

    public RectTransform Rect => Object.Rect;

    bool IsFriend => _unit.Team == TeamAttitude.Friendly;

    /// <summary>The side away from the enemies, where icons and numbers have space: -1 is left, 1 is right.</summary>
    int SideAwayFromEnemies => IsFriend ? -1 : 1;

    /// <summary>
    /// At least 1, so that it can be a divisor, and a float, so that dividing whole health values
    /// keeps the fraction.
    /// </summary>
    float MaxHealth => Math.Max(_unit.MaxHealth.Value, 1);

    [Inject]
    void Construct(
        CameraPositionConverter converter = null,
        RemoteBattleModel battleModel = null,
        DamageIndicator.PoolFactory damageFactory = null,
        BuffIndicator.PoolFactory buffFactory = null,
        SpecialReactiveProperty<UISettings> uiSettings = null,
        BattleMessenger battleMessenger = null,
        ClientSettingsController clientSettings = null,
        SpecialReactiveProperty<ClientConfigs> clientConfigs = null,
        NumberStack numbers = null
    )
    {
        _converter = converter;
        _battleModel = battleModel;
        _damageFactory = damageFactory;
        _buffFactory = buffFactory;
        _numbers = numbers;
        // Reads the settings once, unlike _clientConfigs, which is kept as a property and read
        // anew for each aura.
        _uiSettings = uiSettings?.Value;
        _battleMessenger = battleMessenger;
        _clientSettings = clientSettings;
        _clientConfigs = clientConfigs;
    }

    public void OnSpawned(IBattleUnit unit, IPositioned topPoint, UnitMessenger unitMessenger, BattleType battleType)
    {
        // Must be set first, because IsFriend and all that depends on it, such as colours and
        // sides, read the unit.
        _unit = unit;
        _topPoint = topPoint;
        _battleType = battleType;
        // Read once per spawn, so a change of this setting takes effect with the next unit.
        // HideDamage is read at each hit instead.
        _isDebug = _clientSettings.GetValueBool(ClientSettingType.DebugBattle);
        _lastOwnerHealth = unit.Health.Value;
        _canBeVisible = _lastOwnerHealth > 0; // when a player returns to a fight, some units are already dead
        _generalSetting = IsFriend ? _uiSettings.PlayerDamageSetting : _uiSettings.EnemyDamageSetting;

        _healthBar.SetBarColor(_generalSetting.HPBarColor);
        // A boss outside a boss battle gets null here, and so no layer colours.
        bool isLayered = unit.BattleEntity.IsBoss && _battleModel.IsBossBattle;
        _healthBar.SetBossHpColors(isLayered ? _uiSettings.BattleBossHpSettings.Colors : null);
        _healthBar.SetValue(_lastOwnerHealth / MaxHealth);
        // The last unit may have died, which leaves the bars transparent and moved up by
        // HiddenHeight.
        _bars.Alpha = 1;
        _bars.Object.Rect.AnchoredPosition = Vector2.Zero;

        // OnDespawned has disposed the previous collection, so each spawn needs a new one before
        // anything subscribes.
        _subscriptions = new();
        AnchorAuras();
        SubscribeToUnit(unitMessenger);
        SubscribeToBattle();

        // Shows the panel in the next frame.
        _subscriptions.Add(Clock.After(seconds: 0, () => ApplyStatus(_battleModel.Status.Value), this));
        // The unit answers this signal at once.
        _battleMessenger.RaiseEvent(new GetUnitAllAurasSignal(unit.Uid, auras => auras.ForEach(ShowAura)));
        // Only picks the badge and its text. Whether the level is visible at all is decided by
        // ApplyStatus.
        ShowLevel(unit.BattleEntity.Level);
        if (_classCrest)
            _subscriptions.Add(_classCrest.Show(unit.BattleEntity));
    }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    /// <summary>Removes everything that belongs to the unit, because the panel will be used for another one.</summary>
    public void OnDespawned()
    {
        // Comes first, so that no signal or timer, such as the delayed return after a death,
        // reaches a panel without a unit or with the next one.
        _subscriptions.Dispose();
        Tween.KillAll(_bars);
        ClearAuras();
        foreach (var number in Object.GetComponentsInChildren<FloatingNumber>())
            number.ReturnToPool();
        // Goes through ShowSwipe, because the swiper must be maximized again as well.
        if (_swipeArrows.ActiveSelf)
            ShowSwipe(isShown: false);
        _healthBar.SetValue(0);
        _energyBar.SetValue(0);
        Object.SetActive(false);
        // From here on UpdatePosition does nothing until the next spawn.
        _unit = null;
    }

    protected override void LateFrame() => UpdatePosition();

    public void UpdatePosition()
    {
        if (_unit == null)
            return;

        var offset = _unit.BattleEntity.Position.Y < LastLine ? _viewPortOffset : _viewPortOffsetLastLine;
        var place = _converter.WorldPositionTo2dWorldPosition(_topPoint.Position, offset);

        // Ignores rounding errors, because every move draws the panel again.
        bool hasMoved = Vector3.DistanceSquared(place, Transform.Position) > 1e-6f;
        // The limit is a squared distance, so it stands for 0.001 units. Smaller steps are not
        // lost: the distance is measured from the drawn place and grows until it passes the limit.
        if (hasMoved)
            Transform.Position = place;
    }

    /// <summary>Adds the areas that floating numbers should not cover.</summary>
    public void AddBlockedAreas(List<Rect> areas, Transform canvas)
    {
        areas.Add(_healthBar.Object.Rect.GetBoundsIn(canvas));
        areas.Add(_statesGrid.Object.Rect.GetBoundsIn(canvas));
    }

    void SubscribeToUnit(UnitMessenger unitMessenger)
    {
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitHealthRefreshedSignal>(_ => RefreshHealth()));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitAttackedSignal>(signal => ShowHit(signal.AttackInfo)));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitAuraStartSignal>(signal => ShowAura(signal.Aura)));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitAuraUpdateSignal>(UpdateAura));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitAuraStopSignal>(signal => StopAura(signal.BattleAura)));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitShowIndicator>(_ => FadeBars(isShown: true)));
        _subscriptions.Add(unitMessenger.Subscribe<OwnUnitHideIndicator>(_ => FadeBars(isShown: false)));
    }

    /// <summary>
    /// The battle messenger carries signals about all units, so those about a single one go through
    /// SubscribeForUnit. Completion and status concern every panel.
    /// </summary>
    void SubscribeToBattle()
    {
        SubscribeForUnit<BattleUnitRemovedSignal>(signal => signal.BattleUnit.Uid, _ => ReturnToPool());
        SubscribeForUnit<ShowUnitSwipeSignal>(signal => signal.UnitId, _ => ShowSwipe(isShown: true));
        SubscribeForUnit<HideUnitSwipeSignal>(signal => signal.UnitId, _ => ShowSwipe(isShown: false));
        SubscribeForUnit<UpdateAbilityCooldown>(
            signal => signal.UnitId,
            signal =>
                _energyBar.SetValue(signal.AbilityCooldown, signal.AbilityCooldown > 0 ? SecondsOfCooldownStep : 0)
        );
        SubscribeForUnit<ChangeUnitIndicatorVisibleSignal>(
            signal => signal.UnitId,
            signal =>
            {
                // Only stores the permission; ApplyStatus combines it with the secrecy rule, so a
                // visible unit can still stay hidden.
                _canBeVisible = signal.IsVisible;
                ApplyStatus(_battleModel.Status.Value);
            }
        );
        _subscriptions.Add(_battleMessenger.Subscribe<BattleCompletedSignal>(_ => ReturnToPool()));
        _subscriptions.Add(_battleMessenger.Subscribe<BattleStatusSignal>(signal => ApplyStatus(signal.BattleStatus)));
        if (_unit.BattleEntity.IsBoss)
            _subscriptions.Add(_battleModel.BossData.WoundsCount.Subscribe(_healthBar.UpdateBossHpColors));
    }

    /// <summary>Subscribes to the signals of one type that are about this unit.</summary>
    void SubscribeForUnit<T>(Func<T, string> getUnitId, Action<T> handler)
        where T : IBattleSignal =>
        _subscriptions.Add(
            _battleMessenger.Subscribe<T>(signal =>
            {
                if (getUnitId(signal) == _unit.Uid)
                    handler(signal);
            })
        );

    /// <summary>
    /// Works out the visibility anew from the whole state, so it can be called again at any time.
    /// For example, an enemy in a DUEL is hidden before the fight and appears with Update, but
    /// without its level unless debug is on.
    /// </summary>
    void ApplyStatus(BattleStatus status)
    {
        _lastBattleStatus = status;
        bool isFight = status is BattleStatus.Update or BattleStatus.UpdateEnd;
        // The two battle types form one pattern, so the conditions before it apply to both.
        // Friendly units are never secret.
        bool isSecret = !IsFriend && !isFight && _battleType is BattleType.RATING_PVP or BattleType.DUEL;
        bool isLevelInTheWay = (isFight || status == BattleStatus.End) && !_isDebug;
        _level.SetActive(!_protectionBadge.ActiveSelf && !isLevelInTheWay);
        Object.SetActive(_canBeVisible && !isSecret);
        // Moves the panel at once, so that it does not appear at an outdated place.
        UpdatePosition();
    }

    /// <summary>Shows arrows while another hero is being dragged over this hero's cell.</summary>
    void ShowSwipe(bool isShown)
    {
        if (isShown)
            _swiper.Minimize();
        else
            _swiper.Maximize();
        _swipeArrows.SetActive(isShown);
    }

    void ShowLevel(int level)
    {
        var (low, high) = IsFriend ? (_teamLevel, _highTeamLevel) : (_enemyLevel, _highEnemyLevel);
        // Level 99 gets the low badge and level 100 the high one. The loop below turns off the
        // other three, which may be left from the last unit.
        var chosen = level >= HighLevel ? high : low;
        foreach (var badge in new[] { _teamLevel, _enemyLevel, _highTeamLevel, _highEnemyLevel })
            badge.SetActive(badge == chosen);
        _levelText.Text = $"{level}";
    }

    void RefreshHealth()
    {
        int health = _unit.Health.Value;
        if (health == _lastOwnerHealth)
            return;

        var settings = _generalSetting;
        // The change counts in both directions. With a maximum of 200, going from 150 to 90 gives
        // 60 / 200 = 0.3, which is big if ALotDamagePercent is 0.3 or less.
        bool isBigChange = Math.Abs(health - _lastOwnerHealth) / MaxHealth >= settings.ALotDamagePercent;
        _healthBar.SetValue(health / MaxHealth, settings.HPBarUpdateDuration, settings.HPBarUpdateDelay, isBigChange);
        _lastOwnerHealth = health;
        if (health >= 1)
            return;
        // At zero health the bars fade after the update duration, and the panel returns once the
        // fade is over. With a duration of 0.3, that is at 0.3 and 0.8 seconds.
        _subscriptions.Add(Clock.After(settings.HPBarUpdateDuration, () => FadeBars(isShown: false), this));
        _subscriptions.Add(Clock.After(settings.HPBarUpdateDuration + SecondsToFade, ReturnToPool, this));
    }

    void FadeBars(bool isShown)
    {
        // Stops a fade that is still running, which would otherwise pull the bars the other way.
        // OwnedBy is what lets KillAll find these tweens.
        Tween.KillAll(_bars);
        _bars.FadeTo(isShown ? 1 : 0, SecondsToFade).OwnedBy(_bars);
        _bars.Object.Rect.SlideTo(new(0, isShown ? 0 : HiddenHeight), SecondsToFade).OwnedBy(_bars);
    }

    void ShowHit(AttackInfo hit)
    {
        if (_clientSettings.GetValueBool(ClientSettingType.HideDamage))
            return;

        Transform.SetAsLastSibling(); // otherwise the bars of other units would cover the number

        // Healing is checked first, so a hit with both healing and damage shows only the healing
        // number.
        if (hit.Heal > 0)
        {
            var settings = IsFriend ? _uiSettings.PlayerBuffSetting : _uiSettings.EnemyBuffSetting;
            var number = _buffFactory.Create(Rect);
            number.Init(hit, settings.HealColor, HealIcon, settings);
            _numbers.Place(number, SideAwayFromEnemies);
        }
        else if (hit.Damage > 0 || hit.IsDodge)
        {
            // A dodge gets here even with zero damage, so that it is shown too.
            var color = hit.DamageType == DmgType.Magic ? _generalSetting.DamageMagic : _generalSetting.DamageNormal;
            // Ignores the last number if it is no longer over this unit: it may have returned to its pool and been
            // reused.
            var last = _currentDamage?.Transform.Parent == Transform ? _currentDamage : null;
            if (last?.IsCanAdd(hit, color) == true)
            {
                // The number is already placed, so it only takes in the hit.
                last.AddDamage(hit);
                return;
            }
            _currentDamage = _damageFactory.Create(Rect);
            // The offset lifts the number by the height of the aura grid, or by 0 if the unit has
            // no icons.
            _currentDamage.Init(hit, color, new(0, AurasHeight), _generalSetting);
            _currentDamage.AddDamage(hit);
            _numbers.Place(_currentDamage, SideAwayFromEnemies);
        }
    }

    public sealed class PoolFactory(Container container, Template template, int startSize, Transform parent)
        : ComponentPoolFactory<IBattleUnit, IPositioned, UnitMessenger, BattleType, BattleUnitIndicators>(
            container,
            template,
            startSize,
            parent
        );
}
