namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Before a duel's heroes are placed, the mightiest of both sides stand face to face before a battle's camera. That ends
/// by itself, or as soon as the player has seen enough.
/// </summary>
public sealed class FaceOff : Component
{
    const float Seconds = 1.8f;
    const float SecondsToGo = 0.25f;

    /// <summary>Whoever comes back into a duel needs the time that is left for placing.</summary>
    const int LeastSecondsForPlacing = 25;

    /// <summary>Metres from the middle to the side, and away from the viewer; the mightiest comes first.</summary>
    static readonly Vector2[] Places =
    [
        new(1, -0.7f),
        new(1.95f, 0.6f),
        new(2.55f, -0.5f),
        new(3.7f, 0.7f),
        new(4.2f, -0.4f),
    ];

    /// <summary>Half as wide and half as high as what must be seen of them, in metres.</summary>
    Vector2 _view = new(5.35f, 1.85f);

    /// <summary>Degrees by which the camera looks down on them.</summary>
    float _tilt = 8;

    /// <summary>Metres by which it comes closer in a second.</summary>
    float _approach = 0.3f;

    /// <summary>What lies behind them fades into this, so that they are the brightest there.</summary>
    Vector3 _backdrop = new(0.045f, 0.07f, 0.15f);

    readonly List<DummyLoader> _figures = [];
    RemoteBattleModel _battle;
    CameraDirector _director;
    UIMessenger _uiMessenger;

    [Authored]
    CanvasGroup _plates;
    IGridManager _grid;
    BattleMapSettings _map;

    /// <summary>Stands between the two sides.</summary>
    Transform _middle;
    bool _isOpen;

    SceneLight _light;
    Mood _day;
    Color _sky;

    /// <summary>Since when they have been seen.</summary>
    double? _begin;
    IReadOnlyReactiveProperty<LoadingWindow> _loadingWindow;

    [Inject]
    void Construct(
        BattleInviteCallbackModel invite,
        RemoteBattleModel battle,
        CameraDirector director,
        UIMessenger uiMessenger,
        ModelLoader models,
        BattleUnitSource heroes,
        BattleDataModel rivals,
        PlayerLimits limits,
        IGridManager grid,
        BattleMapSettings map,
        IReadOnlyReactiveProperty<LoadingWindow> loadingWindow
    )
    {
        if (!invite.IsPvP)
        {
            Object.SetActive(false);
            return;
        }
        _battle = battle;
        _director = director;
        _uiMessenger = uiMessenger;
        _grid = grid;
        _map = map;
        _loadingWindow = loadingWindow;
        uiMessenger.Subscribe(BATTLE_FACE_OFF, _ => Begin()).AddTo(Object);
        uiMessenger.Subscribe(BATTLE_FACE_OFF_SEEN, _ => End()).AddTo(Object);
        uiMessenger.Subscribe(BATTLE_START, _ => Leave()).AddTo(Object);

        _middle = new SceneObject("Squads").Transform;
        var own = heroes
            .GetAllUnits(invite.Type)
            .OrderByDescending(hero => hero.GearScore)
            .Take(limits.BattleHeroLimit);
        // The viewer's left is +x.
        foreach (var (hero, place) in own.Zip(Places))
            Add(hero.ModelToLoad, AnimationConst.GetAnimForWoman(hero.IsWoman), new(place.X, 0, place.Y), -90);
        foreach (var (rival, place) in rivals.Squad.Zip(Places))
            Add(rival.AvatarData.ModelName, rival.AvatarData.AnimatorOverride, new(-place.X, 0, place.Y), 90);

        void Add(string model, string moves, Vector3 place, float direction) =>
            _figures.Add(
                models.GetModel(
                    ModelType.Ghost,
                    moves,
                    model,
                    new InstantiationParameters(_middle),
                    figure =>
                    {
                        var body = figure.DummyObject;
                        body.Transform.LocalPosition = place;
                        body.Transform.LocalEuler = new(0, direction, 0);
                        body.Add<TurnsToViewer>();
                    }
                )
            );
    }

    protected override void Destroyed() => Leave();

    void Begin()
    {
        if (_battle.BattleTime.Value < LeastSecondsForPlacing)
        {
            Leave();
            Prepare();
            return;
        }
        _middle.Position = VictoryLine.BeforeField(_grid, _map);
        _plates.BlocksRaycasts = true;
        _plates.FadeTo(1, SecondsToGo).OwnedBy(this);
        _begin = Clock.Time;
        _light = SceneObject.FindAll<SceneLight>()[0];
        _day = _light.Mood;
        _sky = _director.UsedCamera.Background;
        Dim(1);
        _isOpen = true;
    }

    /// <summary>The squads stay until the camera sets out for the field.</summary>
    void End()
    {
        if (HidePlates())
            Prepare();
    }

    /// <param name="share">At 0 the arena is as bright as ever.</param>
    void Dim(float share)
    {
        float away = Distance(Height);
        _light.Mood = _day with
        {
            Fog = Vector3.Lerp(_day.Fog, _backdrop, share),
            FogStart = float.Lerp(_day.FogStart, away + 1.5f, share),
            FogEnd = float.Lerp(_day.FogEnd, away + 20, share),
        };
        foreach (var fog in SceneObject.FindAll<PvPFog>())
            fog.Shine(1 - 0.65f * share);
        var night = Vector3.SquareRoot(_backdrop);
        _director.UsedCamera.Background = Color.Lerp(_sky, new(night.X, night.Y, night.Z), share);
    }

    void Prepare()
    {
        _uiMessenger.Raise(BATTLE_PREPARE);
        _uiMessenger.Raise(BATTLE_PREPARE_PVP);
    }

    bool HidePlates()
    {
        if (!_isOpen)
            return false;
        _isOpen = false;
        _plates.BlocksRaycasts = false;
        Tween.Over(SecondsToGo * 2, share => Dim(1 - share)).OwnedBy(this);
        _plates.FadeTo(0, SecondsToGo).OwnedBy(this);
        return true;
    }

    void Leave()
    {
        HidePlates();
        _begin = null;
        _figures.ForEach(figure => figure.ReleaseModel());
        _figures.Clear();
    }

    protected override void Frame()
    {
        if (_begin is not { } begin)
            return;
        if (_director.InAnimation)
        {
            _begin = null;
            foreach (var figure in _figures)
                if (figure.DummyObject is { } body)
                    body.Transform.ScaleTo(Vector3.Zero, SecondsToGo, Ease.InBack).OwnedBy(this);
            Clock.After(SecondsToGo, Leave, this);
            return;
        }
        if (_isOpen && _loadingWindow.Value.OrNull()?.Object.ActiveInHierarchy == true)
            _begin = begin = Clock.Time;
        if (_isOpen && Clock.Time - begin >= Seconds)
        {
            End();
            return;
        }
        float high = Height;
        float away = Distance(high) - (float)(Clock.Time - begin) * _approach;
        var eye = _director.UsedCamera.Transform;
        eye.Euler = new(_tilt, 0, 0);
        eye.Position = _middle.Position + Vector3.UnitY * (high * 0.7f) - eye.Forward * away;
    }

    /// <summary>Half of what is seen of the world where they stand.</summary>
    float Height => Math.Max(_view.Y, _view.X * UiSpace.Size.Y / UiSpace.Size.X);

    float Distance(float high) => high / MathF.Tan(_director.UsedCamera.Fov * MathF.PI / 360);
}
