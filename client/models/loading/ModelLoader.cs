/*
 * Creates a new DummyLoader for each request and gives it the settings that modelSettings holds at
 * that moment. A value set later therefore only goes to loaders created after it. No loader is
 * stored here, so the returned one is the caller's handle.
 */
namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings.Models;

/// <summary>Starts to load models. The caller must keep the returned loader, and release the model with it.</summary>
public sealed class ModelLoader(SpecialReactiveProperty<ModelSettings> modelSettings)
{
    /// <summary>
    /// Without onError, null is passed on, so the caller has no callback that tells it of a
    /// failure.
    /// </summary>
    public DummyLoader GetModel(
        ModelType modelType,
        string animatorOverrideName,
        string model,
        InstantiationParameters parameters,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded = null,
        Action onError = null
    ) =>
        new DummyLoader(modelSettings.Value).LoadDummy(
            modelType,
            animatorOverrideName,
            model,
            parameters,
            onModelLoaded,
            onDummyLoaded,
            onError
        );

    /// <summary>
    /// Takes the parts of a model instead of a single model string. The list itself is passed on,
    /// not a copy.
    /// </summary>
    public DummyLoader GetModel(
        ModelType modelType,
        string animatorOverrideName,
        List<PartData> parts,
        InstantiationParameters parameters,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded = null,
        Action onError = null
    ) =>
        new DummyLoader(modelSettings.Value).LoadDummy(
            modelType,
            animatorOverrideName,
            parts,
            parameters,
            onModelLoaded,
            onDummyLoaded,
            onError
        );

    /// <summary>
    /// Uses default instantiation parameters. The call cannot recurse, because only the overloads
    /// with InstantiationParameters accept seven arguments.
    /// </summary>
    [Unused]
    public DummyLoader GetModel(
        ModelType modelType,
        string animatorOverrideName,
        string model,
        Action<DummyLoader> onModelLoaded,
        Action<DummyLoader> onDummyLoaded = null,
        Action onError = null
    ) => GetModel(modelType, animatorOverrideName, model, default, onModelLoaded, onDummyLoaded, onError);

    /// <summary>Loads a model into an object from a pool. Errors are only logged.</summary>
    public DummyLoader AddModelToDummy(
        SceneObject dummy,
        string animatorOverrideName,
        string model,
        Action<DummyLoader> onModelLoaded
    ) => new DummyLoader(modelSettings.Value).LoadModelForDummy(dummy, animatorOverrideName, model, onModelLoaded);
}
