namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.UnitAvatarMaking;

/// <summary>
/// Has the battle portraits of the player's heroes made, one after the other, so that no battle waits for them.
/// </summary>
public sealed class FirstCreateAvatarTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<PhotoStudioFacade> photoStudio,
    ModelLoader modelLoader,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    UnitStorage unitStorage
) : BaseTask(gameMessenger)
{
    int _unitsLoaded;
    AvatarSourceData _currentAvatarSourceData;
    DummyLoader _objectForPhoto;

    string ModelForLoading => _currentAvatarSourceData.GetModelForLoading(modelSettings.Value, clientConfigs.Value);
    bool IsStored =>
        photoStudio.Value.IsInFileCache(_currentAvatarSourceData.CacheId, _currentAvatarSourceData.ModelName);

    public override void Start()
    {
        base.Start();
        Next();
    }

    void Next()
    {
        _objectForPhoto?.ReleaseModel();
        while (photoStudio.HasValue && unitStorage.BattleUnits.ElementAtOrDefault(_unitsLoaded++) is PlayerUnit hero)
        {
            _currentAvatarSourceData = hero.BattleAvatarData;
            if (IsStored)
                continue;
            photoStudio.Value.GetAvatar(_currentAvatarSourceData, StartLoadModel, OnAvatarReady, OnAvatarFailed);
            return;
        }
        TaskComplete();
    }

    bool StartLoadModel(string modelName, Action<bool, SceneObject> onModelLoaded)
    {
        if (ModelForLoading != modelName)
            return false;
        string moves = AnimationConst.GetAnimForWoman(
            _currentAvatarSourceData.GetCharacter(clientConfigs.Value)?.IsWoman == true
        );
        modelLoader.GetModel(
            ModelType.Avatar,
            moves,
            modelName,
            ModelLoadData.Backstage,
            Loaded,
            onError: () => onModelLoaded(false, null)
        );
        return true;

        void Loaded(DummyLoader loader)
        {
            if (ModelForLoading == modelName)
            {
                _objectForPhoto = loader;
                onModelLoaded(false, loader.DummyObject);
            }
            else
            {
                loader.ReleaseModel();
                onModelLoaded(true, null);
            }
        }
    }

    void OnAvatarReady(PhotoResult result)
    {
        VantorLog.Log(LogCategory.UI, $"Create avatar for portrait: {_currentAvatarSourceData.ModelName}");
        VantorLog.Log(LogCategory.UI, $"Avatar file created: {IsStored}");
        Next();
    }

    void OnAvatarFailed(bool isNeedTryReloadModel)
    {
        VantorLog.Log(LogCategory.UI, $"Cannot create avatar for portrait: {_currentAvatarSourceData.ModelName}");
        Next();
    }
}
