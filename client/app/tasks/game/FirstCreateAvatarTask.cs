/*
 * Walks through the player's battle heroes by index and asks the photo studio for a portrait of
 * each one that is not in its file cache yet. Start resets the index and calls RenderNextHero,
 * which requests one portrait and returns. The studio's callback for success or failure then calls
 * it again, so only one portrait is in progress at a time. The task completes when the heroes run
 * out or there is no studio.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.UnitAvatarMaking;

/// <summary>Renders the portraits of the player's heroes one by one, so that battles need not wait for them.</summary>
public sealed class FirstCreateAvatarTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<PhotoStudioFacade> photoStudio,
    ModelLoader modelLoader,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    UnitStorage unitStorage
) : BaseTask(gameMessenger)
{
    /// <summary>The index of the next hero.</summary>
    int _unitsLoaded;
    /// <summary>
    /// The hero in progress. The model provider reads it through a lambda, so it must be set before
    /// GetAvatar is called.
    /// </summary>
    AvatarSourceData _currentAvatarSourceData;

    /// <summary>Loads the models of the heroes for their portraits.</summary>
    PortraitModelProvider _objectForPhoto;

    bool IsStored =>
        photoStudio.Value.IsInFileCache(_currentAvatarSourceData.CacheId, _currentAvatarSourceData.ModelName);

    public override void Start()
    {
        base.Start();
        _unitsLoaded = 0;
        _objectForPhoto = new PortraitModelProvider(
            modelLoader,
            modelSettings,
            clientConfigs,
            () => _currentAvatarSourceData
        );
        RenderNextHero();
    }

    void RenderNextHero()
    {
        _objectForPhoto.Release();
        // Past the end of the list, ElementAtOrDefault gives null and the loop ends. With 3
        // heroes, this happens at index 3.
        while (photoStudio.HasValue && unitStorage.BattleUnits.ElementAtOrDefault(_unitsLoaded) is PlayerUnit hero)
        {
            // Counts the hero before the request, so that one whose portrait fails is skipped
            // instead of being requested forever.
            _unitsLoaded++;
            _currentAvatarSourceData = hero.BattleAvatarData;
            if (IsStored)
                continue;
            photoStudio.Value.GetAvatar(
                _currentAvatarSourceData,
                _objectForPhoto.StartLoadModel,
                OnAvatarReady,
                OnAvatarFailed
            );
            return;
        }
        TaskComplete();
    }

    void OnAvatarReady(PhotoResult result)
    {
        VantorLog.Log(LogCategory.UI, $"Create avatar for portrait: {_currentAvatarSourceData.ModelName}");
        VantorLog.Log(LogCategory.UI, $"Avatar file created: {IsStored}");
        RenderNextHero();
    }

    void OnAvatarFailed(bool isNeedTryReloadModel)
    {
        VantorLog.Log(LogCategory.UI, $"Cannot create avatar for portrait: {_currentAvatarSourceData.ModelName}");
        RenderNextHero();
    }
}
