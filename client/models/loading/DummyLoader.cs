namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings.Models;

/// <summary>
/// Loads a dummy, which is the empty body of a unit, and the model into it. Each loader loads one model, which the caller
/// must release.
/// </summary>
/// <remarks>
/// In the end, either "onModelLoaded" or "onError" is called. Neither is called if the caller has released the model
/// before, if there is no dummy for the type of the model, or if the dummy has no <see cref="DummyController"/>.
/// </remarks>
public sealed class DummyLoader(ModelSettings modelSettings)
{
    static readonly Dictionary<ModelType, string> DummyAddresses = new()
    {
        [ModelType.City] = ResourceConst.DUMMY_UNIT_CITY,
        [ModelType.Battle] = ResourceConst.DUMMY_UNIT_BATLLE,
        [ModelType.Ghost] = ResourceConst.DUMMY_UNIT_GHOST,
        [ModelType.Avatar] = ResourceConst.DUMMY_UNIT_AVATAR,
        [ModelType.Dialog] = ResourceConst.DUMMY_UNIT_DIALOG,
        [ModelType.CityWalking] = ResourceConst.DUMMY_UNIT_CITY_WALKING,
        [ModelType.GrandTournament] = ResourceConst.DUMMY_UNIT_BATLLE_GT,
        [ModelType.Labyrinth] = ResourceConst.DUMMY_UNIT_LABYRINTH,
        [ModelType.LabyrinthMonster] = ResourceConst.DUMMY_UNIT_LABYRINTH_MONSTER,
    };

    Action<DummyLoader> _onModelLoaded;
    Action _onError;
    ResourceTask<SceneObject> _dummyTask;
    ModelLoadData _modelLoadData;
    SoftBone[] _softBones;
    bool _isReleased;

    public SceneObject DummyObject { get; private set; }

    /// <summary>The root object of the model, which is its body part.</summary>
    public SceneObject ModelObject { get; private set; }
    public List<string> ErrorMessages { get; } = [];
    public string AnimatorOverrideName { get; private set; }
    public IReadOnlyList<Renderer> UsedRenderers => _modelLoadData?.UsedRenderers ?? [];

    public DummyLoader LoadDummy(
        ModelType modelType,
        string animatorOverrideName,
        string model,
        InstantiationParameters parameters,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded,
        Action onError
    ) =>
        LoadDummy(
            modelType,
            animatorOverrideName,
            () => new ModelLoadData(model, IsWoman(animatorOverrideName), OnModelLoaded, OnLoadFailed),
            parameters,
            onModelLoaded,
            onDummyLoaded,
            onError
        );

    public DummyLoader LoadDummy(
        ModelType modelType,
        string animatorOverrideName,
        List<PartData> parts,
        InstantiationParameters parameters,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded,
        Action onError
    ) =>
        LoadDummy(
            modelType,
            animatorOverrideName,
            () => new ModelLoadData(parts, IsWoman(animatorOverrideName), OnModelLoaded, OnLoadFailed),
            parameters,
            onModelLoaded,
            onDummyLoaded,
            onError
        );

    /// <param name="createModelData">Called when the dummy has loaded.</param>
    DummyLoader LoadDummy(
        ModelType modelType,
        string animatorOverrideName,
        Func<ModelLoadData> createModelData,
        InstantiationParameters parameters,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded,
        Action onError
    )
    {
        if (!DummyAddresses.TryGetValue(modelType, out string address))
        {
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, $"There is unknown model type {modelType}");
            return this;
        }
        AnimatorOverrideName = animatorOverrideName;
        _onModelLoaded = onModelLoaded;
        _onError = onError;
        _dummyTask = ResourceManager.Instance.Instantiate(address, parameters);
        _dummyTask.OnLoadComplete += task =>
        {
            if (_isReleased)
                return;
            DummyObject = task.Handle.Result;
            if (DummyObject)
                onDummyLoaded?.Invoke(this);

            // The callback may have released this loader.
            if (!_isReleased)
                Assemble(createModelData());
        };
        return this;
    }

    public DummyLoader LoadModelForDummy(
        SceneObject dummy,
        string animatorOverrideName,
        string model,
        Action<DummyLoader> onModelLoaded
    )
    {
        DummyObject = dummy;
        AnimatorOverrideName = animatorOverrideName;
        _onModelLoaded = onModelLoaded;
        Assemble(new(model, IsWoman(animatorOverrideName), OnModelLoaded, OnLoadFailed));
        return this;
    }

    static bool IsWoman(string animatorOverrideName) =>
        animatorOverrideName == AnimationConst.WOMAN_ANIMATION_OVERRIDE_NAME;

    void Assemble(ModelLoadData model)
    {
        if (!DummyObject)
        {
            OnLoadFailed();
            return;
        }
        _modelLoadData = model;
        model.ModelSettings = modelSettings;
        if (DummyObject.GetComponent<SpecialUnitShader>() is { } special)
        {
            model.SpecialShaderAddress = special.Shader;
            model.ShaderReplacements = special.GetReplaceData();
        }
        model.StartLoading();
    }

    void OnModelLoaded(SceneObject model, List<string> errors)
    {
        // Releases the parts if the dummy was destroyed with its window. Otherwise they would stay in the scene.
        if (!DummyObject)
        {
            OnLoadFailed();
            return;
        }
        ErrorMessages.AddRange(errors);
        ModelObject = model;
        if (DummyObject.GetComponent<DummyController>() is not { } dummyController)
            return;
        dummyController.SetChildModel(this);
        _onModelLoaded?.Invoke(this);
    }

    /// <summary>Releases the model before the callback, because the callback does not receive this loader.</summary>
    void OnLoadFailed()
    {
        ReleaseModel();
        _onError?.Invoke();
    }

    /// <summary>Releases the model. Also stops a load that is still running, and then calls no callback.</summary>
    public void ReleaseModel()
    {
        _isReleased = true;
        _modelLoadData?.ReleaseModels();
        _dummyTask?.Release();
    }

    public void EnableClothesPhysics() => SwitchClothesPhysics(isOn: true);

    public void DisableClothesPhysics() => SwitchClothesPhysics(isOn: false);

    void SwitchClothesPhysics(bool isOn)
    {
        _softBones ??= DummyObject.GetComponentsInChildren<SoftBone>(includeInactive: false);
        foreach (var softBone in _softBones)
            Clock.NextFrame(() => softBone.Enabled = isOn, softBone);
    }
}
