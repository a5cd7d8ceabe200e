namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player leave the forge before the item is finished, without losing anything.</summary>
public sealed class MiniGameScreenView : BaseWindow
{
    Player _player;
    ItemHelper _itemHelper;
    CacheDataController _cacheDataController;
    CraftController _craftController;
    MiniGameRequestsController _miniGameRequestsController;
    CampaignStorage _campaignStorage;

    /// <summary>Whether the question is open that asks the player to confirm leaving.</summary>
    bool _alreadyStartQuit;

    [Inject]
    void Construct(
        Player player,
        ItemHelper itemHelper,
        CacheDataController cacheDataController,
        CraftController craftController,
        MiniGameRequestsController miniGameRequestsController,
        CampaignStorage campaignStorage
    )
    {
        _player = player;
        _itemHelper = itemHelper;
        _cacheDataController = cacheDataController;
        _craftController = craftController;
        _miniGameRequestsController = miniGameRequestsController;
        _campaignStorage = campaignStorage;
    }

    static MiniGameMain Main => MiniGameMain.Instance;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _alreadyStartQuit = false;
    }

    public override bool HandleBackButton()
    {
        TryQuitMiniGame();
        return true;
    }

    public void TryQuitMiniGame()
    {
        // Ignores the click if the item is finished. It will be shown in a moment, and cannot be cancelled any more.
        if (_alreadyStartQuit || Main is { State: ScenarioState.Complete })
            return;

        _alreadyStartQuit = true;
        if (_campaignStorage.IsTutorialCampaignCompleted)
        {
            DialogWindow.Instance.ShowExitMiniGameWarningMessage(
                "message.warning",
                "Minigame.ExitMessage",
                onOk: OnAcceptExit, // crafts the item in a slot instead
                onCancel: OnGiveUp, // keeps the materials
                onClose: Stay
            );
        }
        else
        {
            DialogWindow.Instance.ShowDialogYesNo(
                "message.warning",
                "Minigame.ExitMessageTutor",
                onOk: () => Main.CancelGame(),
                onCancel: Stay
            );
        }
    }

    void Stay() => _alreadyStartQuit = false;

    void OnGiveUp() =>
        Leave(
            isCraftStarted: false,
            () =>
            {
                Main.DataForAnalytic.SendLeave(cancelCraft: true);
                Raise(SHOW_CRAFT_SCREEN_NODE);
            }
        );

    void OnAcceptExit()
    {
        var recipe = _cacheDataController.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
        if (recipe == null)
        {
            Stay();
        }
        else
        {
            var plan = _itemHelper.GetCraftInfo(recipe);
            Leave(
                isCraftStarted: true,
                () =>
                {
                    _cacheDataController.AddCacheData(UIConst.CRAFT_DETAILS_CACHE_NAME, plan);
                    TryStartCraft(recipe, plan);
                }
            );
        }

        Main.DataForAnalytic.SendLeave(cancelCraft: false);
    }

    /// <summary>
    /// Cancels the offer, and leaves after the reply. If the reply is lost with the connection, the player can try
    /// again.
    /// </summary>
    void Leave(bool isCraftStarted, Action andThen)
    {
        Stay();
        _miniGameRequestsController.CancelMiniGame(
            isCraftStarted,
            () =>
            {
                // The forge may have been closed before the reply.
                bool isForgeOpen = Main is { IsActiveAndEnabled: true };
                if (!isForgeOpen)
                    return;

                Main.CancelGame();
                andThen();
            }
        );
    }

    /// <summary>Crafts the recipe in a slot instead.</summary>
    void TryStartCraft(CraftItem recipe, CraftDetailedInfo info)
    {
        if (_player.FreeSlotsCount.FreeSlotsCount < 1)
        {
            Raise(GO_TO_HOME_SCREEN);
            return;
        }

        if (info.IsNeedConfirmAnyArtifact())
        {
            info.SetConsumptionMode();
            Raise(SHOW_CRAFT_SCREEN_NODE);
            Raise(SHOW_ARTIFACT_CONSUMPTION_NODE);
            return;
        }

        if (!info.IsSimpleCraft)
            return;

        Raise(GO_TO_HOME_SCREEN);
        _craftController.StartCraftItem(buildId: "", recipe.Uid, info.GetArtifactUIDs(), itemCraftCallback: null);
    }
}
