namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;

/// <summary>
/// An item at the forge. It can be dragged to a place, and heats up and cools down. The item that is being made also
/// changes its shape and rarity. The stage of the run is decided by <see cref="Scenario"/>.
/// </summary>
public sealed partial class DraggedItem : Component
{
    [Authored]
    public DraggedItemType Type;

    [Authored, Optional]
    SceneObject _barFx;

    [Authored, Optional]
    SceneObject _overheatFxRoot;

    /// <summary>The item while it is a bar. The first morph flattens it.</summary>
    [Authored, Optional]
    MeshRenderer _bar;

    /// <summary>The item in its final shape. The first morph is the unfinished shape.</summary>
    [Authored, Optional]
    MeshRenderer _finalForm;

    [Authored]
    Renderer[] _renderersForOutline = [];

    [Authored]
    SceneObject[] _assemblyItems = [];

    /// <summary>The point where the tongs hold the item.</summary>
    [Authored, Optional]
    Transform _tongsRoot;

    [Authored, Optional]
    Collider _collider;

    /// <summary>The collider of the handle, by which the player can drag the item even from the anvil.</summary>
    [Authored, Optional]
    Collider _forgingHandleCollider;

    [Authored]
    public DraggedItemState State = DraggedItemState.Landing;
    DraggedItemForm _form;
    OverheatFxController _overheatFxController;

    /// <summary>1 for a thick bar, 0 for a flat one. The tongs open accordingly.</summary>
    float _thickness = 1;
    Place _currentPlace;
    Place _oldPlace;
    ItemSoundsController _itemSoundsController;
    Vector3 _startScale;
    ResourceTask<SceneObject> _resTask;
    AssembleController _assembleController;
    MiniGameItemConfig _conf;
    Sequence _shake;

    /// <summary>The point where the item lies in its place.</summary>
    public Transform CurrentPointRoot { get; set; }

    public string Id => _conf?.BaseId;

    /// <summary>
    /// The place where the item lies or to which it is moving. For an item that is being dragged, its last place.
    /// </summary>
    public PlaceType CurrentPlace => _currentPlace ? _currentPlace.Type : PlaceType.None;

    /// <summary>Whether the item is melted and merged into the main item.</summary>
    public bool IsPart => Type is DraggedItemType.Bar or DraggedItemType.SwordIngredient;
    public float AssembleProgress => _assembleController.AssembleProgress;
    public float DisassembleProgress => _assembleController.DisassembleProgress;

    static MiniGameMain Main => MiniGameMain.Instance;
    bool IsMetal => IsPart || Type == DraggedItemType.MainItem;

    // ---- initialization ----

    protected override void Created() => Prepare();

    /// <summary>Called before the first use, because a hidden item has not been active yet.</summary>
    void Prepare()
    {
        if (_assembleController != null)
            return;
        _assembleController = new(_assemblyItems, this);
        _startScale = Transform.LocalScale;
        _overheatFxController = new(_overheatFxRoot, _bar, _finalForm);
    }

    protected override void OnEnabled()
    {
        if (_barFx)
            _barFx.SetActive(false);
    }

    protected override void Started()
    {
        _hitpoints.RandomExpand(times: 10); // the order in which the player hits them
        if (Type == DraggedItemType.MainItem)
            InitAsMain();
        if (Type == DraggedItemType.SwordIngredient)
            InitAsDisassemble();
    }

    void InitAsMain()
    {
        ShowFinalForm(show: false);
        if (_bar)
            _bar.SetMorphWeight(index: 0, weight: 0);
        _assembleController.HideAllParts();
        UpdateHitpoinsScale(progress: 0);
        _thickness = 1; // for the tongs: the item is still a thick bar
    }

    public void InitAsDisassemble()
    {
        Prepare();
        ShowFinalForm(show: true);
        _assembleController.ShowAllParts();
        _thickness = 0; // for the tongs: the item is already flat
        ForgingProgress = 1;
        UpdateTongsPosition(progress: 1);
    }

    /// <summary>Initializes the item without a config, for tests of the forge.</summary>
    [Unused]
    public void InitForTest() => Prepare();

    /// <summary>Sets what the loaded model does not contain.</summary>
    /// <param name="isMain">
    /// Whether this is the item that is being made. Only this item uses the heat settings of its config.
    /// </param>
    public void SetupAdditionalData(
        ItemSoundsController sounds,
        bool isMain,
        ResourceTask<SceneObject> handle,
        MiniGameItemConfig conf
    )
    {
        Prepare();
        _itemSoundsController = sounds;
        _resTask = handle;
        _conf = conf;

        if (isMain && conf is MiniGameMainItemConfig heatSettings)
        {
            _heatSettings = heatSettings;
            _assembleController.HideAllParts();
        }
        else if (Type == DraggedItemType.MainItem)
        {
            // An item that can be forged is used here as an ingredient for another one.
            Type = DraggedItemType.SwordIngredient;
        }
    }

    public void SetColors(PartData partData)
    {
        var renderers = _assemblyItems.SelectMany(part => part.GetComponentsInChildren<Renderer>()).ToList();
        if (_finalForm)
            renderers.Add(_finalForm);

        foreach (var renderer in renderers)
        {
            for (int slot = 0; slot < renderer.SharedMaterials.Length; slot++)
            {
                renderer.SetFloatIfNeed(slot, "_MaskSmoothness", partData.MainMaskSmoothnessMultiplier);
                for (int layer = 0; layer < partData.ColorData.Count; layer++)
                {
                    var colors = partData.ColorData[layer];
                    string firstName = ColorData.GetMaterialPropertyName(layer, colorIndex: 0);
                    string secondName = ColorData.GetMaterialPropertyName(layer, colorIndex: 1);
                    renderer.SetColorIfNeed(slot, firstName, colors.Color1);
                    renderer.SetColorIfNeed(slot, secondName, colors.Color2);
                }
            }
        }
    }

    protected override void Destroyed() => _resTask?.Release();

    protected override void Frame()
    {
        if (State == DraggedItemState.Free)
        {
            FollowPointer();
            HoverOrLand();
        }
        if (_isGlowActive && CurrentPlace == _placeToDrop)
            DisableGlow();
        UpdateHeat();
    }

    // ---- moving between places ----

    /// <param name="instant">If true, the item is moved without an animation.</param>
    public void ChangeHome(Place place, bool instant)
    {
        State = DraggedItemState.Landing;
        _oldPlace = _currentPlace;
        _currentPlace = place;
        if (_lastHoverPlace)
            _lastHoverPlace.SetHovered(false);

        if (instant)
        {
            place.InstantLanding(this);
            OnLanding();
        }
        else
        {
            place.Landing(this, OnLanding);
        }
    }

    void OnLanding()
    {
        State = DraggedItemState.Landed;
        bool isOnAnvil = CurrentPlace == PlaceType.Anvil;

        // A special resource is used up as soon as it touches the hot metal.
        if (Type == DraggedItemType.SpecialRes && isOnAnvil)
        {
            Hide();
            Main.Tongs.Hide(_tongsRoot);
            return;
        }

        if (CurrentPlace == PlaceType.Furnace && _barFx)
            _barFx.SetActive(true);

        bool isHeldForForging = Type == DraggedItemType.MainItem && isOnAnvil && Main.State != ScenarioState.Assembly;
        if (isHeldForForging)
        {
            bool comesFromElsewhere = _oldPlace != _currentPlace;
            if (!IsForgingComplete && comesFromElsewhere)
                TryCreateHitPoint(delay: 0);
            EnableSpecialForgingHandleCollider();
            ShowTongsRoot();
            return;
        }

        // Disables the collider of an item that the player works on with taps. Otherwise, it would cover the anvil's
        // collider.
        bool isWorkedOnWithTaps = isOnAnvil && Type is DraggedItemType.SwordIngredient or DraggedItemType.MainItem;
        EnableCollider(!isWorkedOnWithTaps);
        Main.Tongs.Hide(_tongsRoot);
    }

    /// <summary>Called when the player starts to drag the item.</summary>
    public void GoFree()
    {
        State = DraggedItemState.Free;
        _upSmooth = 0;
        ShowTongsRoot();
        if (_barFx)
            _barFx.SetActive(false);

        // The dragged item must not hide the places under the pointer.
        EnableCollider(enable: false);
        if (_forgingHandleCollider)
            _forgingHandleCollider.Enabled = false;

        Transform.SetParent(Main.Transform);
        Transform.LocalScale = _startScale;
    }

    public void Show() => Object.SetActive(true);

    public void Hide()
    {
        Object.SetActive(false);
        if (_currentPlace)
            _currentPlace.RemoveItem(this);
        _currentPlace = null;
    }

    public void ShowTongsRoot() => Main.ShowTongsIfRootNotNull(_tongsRoot, _thickness, this);

    public void RootToCurrentPoint()
    {
        if (CurrentPointRoot)
            Transform.SetParent(CurrentPointRoot);
    }

    void EnableCollider(bool enable)
    {
        if (_collider)
            _collider.Enabled = enable;
        if (enable && _forgingHandleCollider)
            _forgingHandleCollider.Enabled = false;
    }

    void EnableSpecialForgingHandleCollider()
    {
        if (_collider)
            _collider.Enabled = true;
        if (_forgingHandleCollider)
            _forgingHandleCollider.Enabled = true;
    }

    // ---- assembly ----

    public void NextAssembleStep()
    {
        if (!_assembleController.TryNextAssembleStep())
            return;
        _rarityProgress += _heatSettings.AssembleStepRarityAdd;
        Main.Tongs.Hide(_tongsRoot); // They hold the item until the first step.
    }

    public void NextDisassembleStep() => _assembleController.NextDisassembleStep();

    /// <summary>Shakes the item. Completes the last shake first, so that the item keeps its position.</summary>
    public void HitShake()
    {
        const float seconds = 0.1f;
        var metres = new Vector3(0.01f);
        var degrees = new Vector3(0.02f);

        _shake?.Kill(complete: true);
        _shake = new Sequence()
            .OwnedBy(this)
            .Insert(0, Tween.Shake(() => Transform.LocalPosition, v => Transform.LocalPosition = v, seconds, metres))
            .Insert(0, Tween.Shake(() => Transform.LocalEuler, v => Transform.LocalEuler = v, seconds, degrees));
    }

    // ---- sounds and effects ----

    public void PlayPutSound(PlaceType place) => _itemSoundsController?.PlayPut(place);

    public void PlayTakeSound(PlaceType place) => _itemSoundsController?.PlayTake(place);

    public void PlayGoodHitSound() => _itemSoundsController?.PlayGoodHit();

    public void PlayBadHitSound() => _itemSoundsController?.PlayBadHit();

    public void PlayAssembleSound() => _itemSoundsController?.PlayAssemble();

    public void PlayDisassembleSound() => _itemSoundsController?.PlayDisassemble();

    public void PlayMergeSound() => _itemSoundsController?.PlayMerge();

    public void PlayUseAsFluxSound() => _itemSoundsController?.PlayUseAsFlux();
}
