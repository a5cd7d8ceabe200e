namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.UI;

// The start of a run: loads the items, places them on the shelf, and resets the panels.
public sealed partial class MiniGameMain
{
    /// <summary>Whether this run has already shown the message of <see cref="Abort"/>.</summary>
    bool _isAborting;

    void StartRun()
    {
        _canvasComponent.Object.SetActive(true);
        // A test run has no offer, and sometimes not even services.
        _currentMiniGame = _cacheDataController?.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        if (IsTestRun)
            StartTestRun();
        else
            StartRealRun();

        _sounds.PlayAmb();
        _sounds.PlayFurnace();
    }

    void StartRealRun()
    {
        _isAborting = false;
        _currentCraftItem = _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
        DataForAnalytic.SetBaseId(_currentCraftItem.MainItemResult.BaseId);
        SpawnItems(_currentCraftItem, _currentMiniGame, spawnComplete: StartWithItems);
    }

    void StartWithItems(List<DraggedItem> pieces)
    {
        DataForAnalytic.Send(MinigameStateEventData.EventStart, result: "");
        PrepareScene(pieces);
        ResetGameInfo(_currentCraftItem, _currentMiniGame);

        _shelf.Show();
        RunAfter(
            WAIT_SHELF_APPEAR_DELAY,
            () =>
            {
                _itemsNotLoaded = false;
                _canvasComponent.StartMiniGame();
                _gameMessenger.RaiseEvent(new MiniGameStartEvent());
                Log("Mini Game Started, Canvas is on");
            }
        );
    }

    /// <summary>Places the items on the shelf, and loads the effects for them.</summary>
    void PrepareScene(List<DraggedItem> pieces)
    {
        SetItemStatisticToPlaces(); // The places choose their positions by it.

        var shelf = FindPlace(PlaceType.Shelf);
        foreach (var piece in pieces)
        {
            // The main item is hidden until the other items are merged into it.
            if (!piece.Object.ActiveSelf)
                continue;
            piece.ChangeHome(shelf, instant: true);
            piece.RootToCurrentPoint(); // The item moves into view together with the shelf.
        }

        ForgeFxController.LoadFxes(_scenario.GetItemsStatistic().IsComplexMerge);
    }

    void SetItemStatisticToPlaces()
    {
        var statistic = _scenario.GetItemsStatistic();
        foreach (var place in _landingPlaces)
            place.SetItemsStatistic(statistic);
    }

    /// <summary>Loads the items of the recipe.</summary>
    void SpawnItems(CraftItem craftItem, MiniGameRequestEntity miniGame, Action<List<DraggedItem>> spawnComplete)
    {
        if (!_clientConfigs.Value.MiniGameItemsConfig.TryGetItemsData(craftItem, out var data))
        {
            Abort();
            return;
        }

        var pieces = new List<DraggedItem>();
        long count = data.MainItem.Count + data.Items.Sum(item => item.Count);
        foreach (var item in data.Items.Append(data.MainItem))
        {
            bool isMain = item == data.MainItem;
            for (long i = 0; i < item.Count; i++)
                SpawnItem(miniGame, item, data.IsHaveOnlyMain, isMain, OnPieceLoaded);
        }

        void OnPieceLoaded(DraggedItem piece)
        {
            pieces.Add(piece);
            if (pieces.Count < count)
                return;

            spawnComplete(pieces);
            VantorLog.Log(LogCategory.UI, "Mini Game Item Spawned " + piece.Name);
        }
    }

    void SpawnItem(
        MiniGameRequestEntity miniGame,
        ConfigResultItemData data,
        bool isHaveOnlyMain,
        bool isMain,
        Action<DraggedItem> loadComplete
    )
    {
        var conf = data.Item;
        var run = _disposable;
        var task = ResourceManager.Instance.Instantiate(conf.Prefab.RuntimeKey, new(Transform));
        task.OnLoadComplete += loaded =>
        {
            // The player may have left the forge while the item was loading. Each run has its own _disposable.
            bool isRunOver = run != _disposable || !IsActiveAndEnabled;
            if (isRunOver)
            {
                loaded.Release();
                return;
            }

            var piece = loaded.Handle.IsValid() ? loaded.Handle.Result?.GetComponent<DraggedItem>() : null;
            if (piece == null)
            {
                loaded.Release();
                Abort();
                return;
            }

            piece.Object.SetLayerRecursively(Object.Layer);
            piece.SetupMiniGameParameters(miniGame);
            if (_clientConfigs.Value.ArtifactsConfig.GetArtifact(conf.BaseId)?.PartData is { } colors)
                piece.SetColors(colors);

            var sounds = new ItemSoundsController(
                _gameMessenger,
                _clientConfigs.Value.MiniGameItemsConfig.DefaultSounds,
                conf.SoundEvents
            );
            piece.SetupAdditionalData(sounds, isMain, loaded, conf);

            // The main item appears when the other items are merged into it.
            if (isMain && !isHaveOnlyMain)
                piece.Hide();

            _scenario.AddItem(piece, forTestScene: false);
            loadComplete(piece);
        };
    }

    /// <summary>
    /// Ends the run with a message, because a part of the recipe cannot be shown. The player keeps the offer and can
    /// use it later.
    /// </summary>
    void Abort()
    {
        if (_isAborting)
            return;
        _isAborting = true;
        DialogWindow.Instance.ShowMessage("message.warning", "forge.piece_missing", CancelGame);
    }

    /// <summary>Resets the panels.</summary>
    void ResetGameInfo(CraftItem craft, MiniGameRequestEntity miniGame)
    {
        _rarityProgressComponent.InitRarities();
        _stateComponent.InitProgress();
        _glowComponent.InitProgress();

        _craftingItem.SetOutput(craft.ItemIcon);
        if (_uiSettings.Value?.GetRaritySettings(craft.ItemRarity) is { } look)
            _craftingItemRarity.SetOutput(look.ItemBackground);

        _scenario.MainItem.SetupMiniGameParameters(miniGame);
        _temperatureProgressComponent.InitTempSpots(_scenario, out float greenZone, out float yellowZone);
        HitPointsControl.InitPercentageSpot(_scenario, greenZone, yellowZone);
    }
}
