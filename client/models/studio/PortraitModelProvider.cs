namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Loads the model for a portrait, and provides it to the photo studio.</summary>
/// <param name="source">Returns the portrait that is currently needed; null if there is none.</param>
public sealed class PortraitModelProvider(
    ModelLoader modelLoader,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    Func<AvatarSourceData> source
)
{
    DummyLoader _dummyLoader;

    public string ModelForLoading => source()?.GetModelForLoading(modelSettings.Value, clientConfigs.Value);

    /// <returns>False if another portrait is needed by now.</returns>
    public bool StartLoadModel(string modelName, Action<bool, SceneObject> onModelLoaded)
    {
        if (ModelForLoading != modelName)
            return false;

        bool isWoman = source().GetCharacter(clientConfigs.Value)?.IsWoman == true;
        modelLoader.GetModel(
            ModelType.Avatar,
            AnimationConst.GetAnimForWoman(isWoman),
            modelName,
            ModelLoadData.HiddenPosition,
            OnLoaded,
            onError: () => Fail(isNeedTryReloadModel: false)
        );
        return true;

        void OnLoaded(DummyLoader loader)
        {
            bool isObsolete = ModelForLoading != modelName;
            if (isObsolete)
            {
                loader.ReleaseModel();
                Fail(isNeedTryReloadModel: source() != null);
                return;
            }

            Release(); // Releases the model of a previous portrait.
            _dummyLoader = loader;
            onModelLoaded(false, loader.DummyObject);
        }

        void Fail(bool isNeedTryReloadModel) => onModelLoaded(isNeedTryReloadModel, null);
    }

    public void Release()
    {
        _dummyLoader?.ReleaseModel();
        _dummyLoader = null;
    }
}
