namespace Korvo.UnitAvatarMaking;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>The figure that whoever wants a portrait lends the photo studio for it.</summary>
/// <param name="source">The portrait that is wanted at the moment; null for none.</param>
public sealed class LentModel(
    ModelLoader modelLoader,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    Func<AvatarSourceData> source
)
{
    DummyLoader _dummyLoader;

    public string ModelForLoading => source()?.GetModelForLoading(modelSettings.Value, clientConfigs.Value);

    /// <returns>False if another one is wanted by now.</returns>
    public bool StartLoadModel(string modelName, Action<bool, SceneObject> onModelLoaded)
    {
        if (ModelForLoading != modelName)
            return false;
        modelLoader.GetModel(
            ModelType.Avatar,
            AnimationConst.GetAnimForWoman(source().GetCharacter(clientConfigs.Value)?.IsWoman == true),
            modelName,
            ModelLoadData.Backstage,
            Loaded,
            onError: () => onModelLoaded(false, null)
        );
        return true;

        void Loaded(DummyLoader loader)
        {
            if (ModelForLoading != modelName)
            {
                loader.ReleaseModel();
                onModelLoaded(source() != null, null);
                return;
            }
            Release(); // that of a source which was replaced during its shot
            _dummyLoader = loader;
            onModelLoaded(false, loader.DummyObject);
        }
    }

    public void Release()
    {
        _dummyLoader?.ReleaseModel();
        _dummyLoader = null;
    }
}
