/*
 * Builds one character model from separately loaded parts and hands the finished body to a
 * callback. StartLoading fetches textures and shaders first, because OnPartLoaded applies them to
 * each part as it arrives; only then does LoadParts instantiate the parts. OnAllPartsLoaded
 * attaches the parts to the body, or runs LoadParts a second time for a default body if none came.
 * Parts are matched by ModelName between _partsToLoad and _loadedParts. Set ModelSettings and the
 * shader properties before StartLoading; after ReleaseModels the part callbacks do nothing.
 */
namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.OnObjects;
using Korvo.Logging;
using Korvo.Settings.Models;

/// <summary>
/// Loads the textures, shaders and parts of a model, and attaches the parts to the body. Errors are logged, and faulty
/// parts are left out. At the end, one of the two callbacks is called, unless the model was released before.
/// </summary>
public sealed partial class ModelLoadData
{
    /// <summary>The position for parts that are not attached yet, far away from all cameras.</summary>
    public static readonly InstantiationParameters HiddenPosition = new(new Vector3(1000), Quaternion.Identity);

    /// <summary>
    /// Only used in log messages; null if the model was given as a list of parts.
    /// </summary>
    readonly string _source;
    readonly bool _isWoman;
    readonly InstantiationParameters _parameters = HiddenPosition;
    readonly Action<SceneObject, List<string>> _onComplete;
    readonly Action _onError;
    /// <summary>
    /// A copy of the caller's list, because LoadDefaultBody adds a part to it.
    /// </summary>
    readonly List<PartData> _partsToLoad;
    /// <summary>
    /// Finds the part for a finished task, and keeps the tasks so that ReleaseModels can release
    /// them.
    /// </summary>
    readonly Dictionary<ResourceTask<SceneObject>, PartData> _partLoads = [];
    readonly OrderedDictionary<string, SceneObject> _loadedParts = [];
    readonly List<ChildModelData> _childModels = [];
    readonly List<string> _errorMessages = [];
    readonly AsyncOperationList _resources = new();
    readonly Dictionary<string, ResourceTask<Sprite>> _textures = [];
    readonly Dictionary<string, Shader> _replacementShaders = [];
    Shader _specialShader;
    /// <summary>
    /// The body that the other parts are attached to; null until a part with ParentModelData has
    /// loaded.
    /// </summary>
    ParentModelData _parentModel;
    bool _isDefaultBodyTried;
    bool _isReleased;

    public ModelLoadData(
        List<PartData> parts,
        bool isWoman,
        Action<SceneObject, List<string>> onComplete,
        Action onError
    )
    {
        _partsToLoad = [.. parts];
        _isWoman = isWoman;
        _onComplete = onComplete;
        _onError = onError;
    }

    public ModelLoadData(string model, bool isWoman, Action<SceneObject, List<string>> onComplete, Action onError)
        : this(PartData.GetLoadingParts(model), isWoman, onComplete, onError) => _source = model;

    public ModelLoadData(
        string model,
        bool isWoman,
        Action<SceneObject, List<string>> onComplete,
        InstantiationParameters parameters,
        Action onError
    )
        : this(model, isWoman, onComplete, onError) => _parameters = parameters;

    /// <summary>Contains the replacements for parts that are not downloaded yet; may be null.</summary>
    public ModelSettings ModelSettings { get; set; }
    /// <summary>
    /// Takes precedence over the material's own shader. ShaderReplacements is then searched by the
    /// name of this shader: with special shader A and a replacement from A to B, the material gets
    /// B.
    /// </summary>
    public string SpecialShaderAddress { get; set; }

    /// <summary>The address of the new shader, by the name of the original one.</summary>
    public Dictionary<string, string> ShaderReplacements { get; set; } = [];

    /// <summary>The renderers of all parts, including inactive ones.</summary>
    public List<Renderer> UsedRenderers { get; } = [];

    public PartData GetPartData(string name) => _partsToLoad.Find(part => part.ModelName == name);

    public void StartLoading()
    {
        foreach (var part in _partsToLoad)
            if (part.RarityInfo?.RaritySetData is { } look)
                LoadTexture(look.GetRarityTextureGUID());
        foreach (var (source, address) in ShaderReplacements)
            LoadShader(address, shader => _replacementShaders[source] = shader);
        if (!string.IsNullOrEmpty(SpecialShaderAddress))
            LoadShader(SpecialShaderAddress, shader => _specialShader = shader);
        // A part without patterns contributes nothing here, and LoadTexture skips empty keys and
        // those already requested.
        foreach (var pattern in _partsToLoad.SelectMany(part => part.PatternDatas?.Patterns ?? []))
            LoadTexture(pattern.TextureAssetKey);
        _resources.SetCompleteDelegate(StartLoadingParts);
        _resources.CanFinish(); // Nothing more will be added.
    }

    public void StartLoadingParts() => LoadParts(_partsToLoad);

    /// <summary>Releases the parts, textures and shaders.</summary>
    public void ReleaseModels()
    {
        // OnPartLoaded and OnAllPartsLoaded check this flag, so a load that finishes later neither
        // changes parts nor reports a result.
        _isReleased = true;
        foreach (var task in _partLoads.Keys)
            task.Release();
        _resources.Release();
    }

    void LoadTexture(string key)
    {
        if (string.IsNullOrEmpty(key) || _textures.ContainsKey(key))
            return;
        var task = ResourceManager.Instance.Load<Sprite>(key);
        _textures.Add(key, task);
        // Needs no action, because SetRarity and SetPatternTexture read the result from _textures.
        // Registering it makes the parts wait for the texture, and lets ReleaseModels release it.
        _resources.RegisterDelegate(task, action: null);
    }

    void LoadShader(string address, Action<Shader> onLoaded) =>
        _resources.RegisterDelegate(
            ResourceManager.Instance.Load<Shader>(address),
            task =>
            {
                // A shader that did not load is not stored, so UpdateShader goes on as if it had
                // not been requested.
                if (task.Handle.Result is { } shader)
                    onLoaded(shader);
            }
        );

    void LoadParts(List<PartData> parts)
    {
        // A new list for each call, because the default body is loaded in a second round with its
        // own completion.
        var loads = new AsyncOperationList();
        // Parts are identified by their names, so only the first one with each name can be loaded.
        foreach (var part in parts.DistinctBy(part => part.ModelName))
        {
            // ModelToLoad only changes what is loaded. The part is still registered and looked up
            // under ModelName.
            string address = string.IsNullOrEmpty(part.ModelToLoad) ? part.ModelName : part.ModelToLoad;
            bool canReplace = ModelSettings != null;
            // Without ModelSettings there is no replacement, and the part is requested by its own
            // address even if it must be downloaded first.
            if (canReplace && ContentSystem.GetDownloadSize(address).Result > 0)
                address = GetDefaultReference(part)?.RuntimeKey;
            if (address == null)
                continue;
            var task = ResourceManager.Instance.Instantiate(address, _parameters);
            // Stored before the delegate is registered, so that OnPartLoaded finds the part
            // however soon it runs.
            _partLoads[task] = part;
            loads.RegisterDelegate(task, OnPartLoaded);
        }
        loads.SetCompleteDelegate(OnAllPartsLoaded);
        loads.CanFinish();
    }

    /// <summary>The replacement for a part that is not downloaded yet; null to leave the part out.</summary>
    ContentReference GetDefaultReference(PartData part) =>
        GetSlot(part) switch
        {
            PrefabType.Armor
            or PrefabType.Helmet
            or PrefabType.Weapon
            or PrefabType.Shield
            or PrefabType.LeftDagger
            or PrefabType.Arrow => ModelSettings.GetFirstFromGroup(part.ModelName)?.AssetReference,
            PrefabType.Head or PrefabType.Hair or PrefabType.Beard or PrefabType.Body or PrefabType.FemaleHair =>
                ModelSettings.GetPrefabData(part.ModelName)?.AssetReference,
            _ => null,
        };

    /// <summary>
    /// Text that is missing or is not a PrefabType gives None, for which GetDefaultReference has no
    /// replacement. The comparison is case-sensitive.
    /// </summary>
    static PrefabType GetSlot(PartData part) =>
        Enum.TryParse(part.PrefabType, out PrefabType slot) ? slot : PrefabType.None;

    void OnPartLoaded(ResourceTask<SceneObject> task)
    {
        if (_isReleased)
            return;
        if (!_partLoads.TryGetValue(task, out var part))
        {
            LogError($"Can't find part data for {task.Name}");
        }
        else if (task.Handle.Result is not { IsAlive: true } instance)
        {
            LogError($"Can't load model some part. {_source} {task.Handle.DebugName}");
        }
        else
        {
            // The shader comes first, because SetPartColor and SetPattern decide by shader name
            // what to change.
            UpdateShader(instance);
            RegisterPart(part.ModelName, instance);
            SetPartColor(part.ModelName, instance);
            SetPartMeshMorph(part.ModelName, instance);
            SetAdditionalMeshMorph(part.ModelName, instance);
            SetPattern(part.ModelName, instance);
        }
    }

    void RegisterPart(string modelName, SceneObject instance)
    {
        _loadedParts[modelName] = instance;
        instance.GetComponentsInChildren(UsedRenderers);
        if (instance.GetComponent<ParentModelData>() is { } body)
        {
            // The body does not go into _childModels, so it is never attached to itself.
            _parentModel = body;
            return;
        }
        if (instance.GetComponent<ChildModelData>() is not { } child)
        {
            LogError(
                $"Part of the model does not have ParentModelData or ChildModelData {modelName}. Try fix this by add default value."
            );
            child = instance.AddComponent<ChildModelData>();
            // With a bind point at the root, the part can still be attached like the others.
            child.bindPoint = BindPointNames.Root;
        }
        _childModels.Add(child);
    }

    void OnAllPartsLoaded()
    {
        if (_isReleased)
            return;

        bool isPartDestroyed = _loadedParts.Values.Any(part => !part); // With its scene, while others were loading.
        // If the first round brings no body, the flag is still false and the default body is
        // loaded. If the second round brings none either, the load fails instead of repeating
        // forever.
        if (isPartDestroyed || !_parentModel && _isDefaultBodyTried)
        {
            _onError?.Invoke();
        }
        else if (!_parentModel)
        {
            LoadDefaultBody();
        }
        else
        {
            _childModels.ForEach(AttachToBody);
            foreach (var (name, instance) in _loadedParts)
                AddRendererPoint(name, instance);
            var effects = _loadedParts.Values.SelectMany(part => part.GetComponent<FxBoneHandler>()?.FxData ?? []);
            // Moves effects from their parts to the bones of the body that they name. Entries
            // without an object are skipped.
            foreach (var effect in effects)
                effect.FxObject.OrNull()?.Transform.SetParent(_parentModel.GetPoint(effect.BoneName), keepWorld: false);
            _onComplete(_parentModel.Object, _errorMessages);
        }
    }

    void LoadDefaultBody()
    {
        LogError($"Can't find Parent model. {_source}. Try to load default");
        foreach (var (name, instance) in _loadedParts)
        {
            var slot = GetSlot(GetPartData(name));
            bool isCarried = slot is PrefabType.Weapon or PrefabType.Shield or PrefabType.Quiver or PrefabType.Arrow;
            // Hidden parts stay registered: they are still attached to the default body, and
            // released with the rest.
            if (!isCarried)
                instance.SetActive(false);
        }
        _isDefaultBodyTried = true;
        var knight = PartData.GetPartData(ResourceConst.MYSTERIOUS_BODY_UNIT, modelOverrideData: null);
        // GetPartData must find the new body by name when its colours, morphs and renderer point
        // are set. Only this part is loaded now; the others are kept.
        _partsToLoad.Add(knight);
        LoadParts([knight]);
    }

    void AttachToBody(ChildModelData child)
    {
        var point = _parentModel.GetPoint(child.bindPoint, canBeEmpty: false, isNeedGetChildPoint: _isWoman);
        if (point == null)
            AddError($"Can't find bind point {child.bindPoint}");
        // A part whose bind point is missing is attached to the root of the body, and the error is
        // passed on to the caller.
        var parent = point ?? _parentModel.Transform;
        if (child is SkinnedMeshRetarget skinned)
        {
            skinned.Retarget(parent);
            // A skinned part is retargeted to the point itself, but placed beside it, under the
            // point's parent.
            parent = point?.Parent ?? parent;
        }

        var part = child.Transform;
        part.SetParent(parent);
        part.LocalPosition = Vector3.Zero;
        // This is the world rotation, so the part does not turn with its bone. Under a bone turned
        // by 90 degrees about one axis, its local angle becomes -90.
        part.Rotation = Quaternion.Identity;
        if (_isWoman && _parentModel.GetAdditionalChildData(child.bindPoint) is { UseChildren: true } extra)
        {
            part.LocalPosition = extra.Position;
            // Added to the local angle left by the line above: -90 with an extra 10 gives -80.
            // Position and scale are replaced instead.
            part.LocalEuler += extra.Rotation;
            part.LocalScale = extra.Scale;
        }
    }

    /// <summary>
    /// Makes the part's first active renderer available as a point, named by the prefix and the
    /// part's PrefabType text.
    /// </summary>
    void AddRendererPoint(string name, SceneObject instance)
    {
        if (instance.GetComponentInChildren<Renderer>(includeInactive: false) is not { } renderer)
            LogError($"Model {name} doesn't have main renderer");
        else
            _parentModel.AddPoint(BindPointNames.RendererPrefix + GetPartData(name).PrefabType, renderer.Transform);
    }

    /// <summary>
    /// Unlike LogError alone, this also puts the message into the list that _onComplete receives.
    /// </summary>
    void AddError(string message)
    {
        LogError(message);
        _errorMessages.Add(message);
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
}
