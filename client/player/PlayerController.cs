/*
 * Turns calls from the game into remote events and handles each reply in a callback. Public
 * methods choose the event and a private helper, and the helper sends the request through
 * RemoteCommunication. The helpers differ in how they treat a refusal: SendSilentRequest hands the
 * error to the caller, while the others pass the reply to Error.ShowRefusal. The methods return
 * nothing, so a caller learns the outcome through its callback. No state is kept between calls.
 */
namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// Sends the player's requests about items, heroes and the account. If the server refuses a request, shows the reason
/// to the player. Does not change the models, because the server sends the new state before its reply.
/// </summary>
public sealed class PlayerController(
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    GameMessenger gameMessenger
)
{
    /// <summary>
    /// The flag of SendRequest is dropped here, so onComplete also runs after a refusal and does
    /// not prove that the lock changed. One item type applies to the whole list.
    /// </summary>
    public void ChangeLockItemStatus(List<string> uids, bool isNeedlock, ItemType itemType, Action onComplete) =>
        SendRequest(
            item_lock,
            new ItemSetLockedModel
            {
                ArtifactIds = uids,
                Locked = isNeedlock,
                ItemType = itemType,
            },
            _ => onComplete?.Invoke()
        );

    /// <summary>
    /// The template is not sent to the server. It only goes into the HeroEquipSignal that follows a
    /// success.
    /// </summary>
    public void EquipItem(
        string itemID,
        string itemTemplate,
        string unitID,
        bool isPlayerUnit,
        Action<bool, RemoteModel> completeCallback
    ) => ChangeEquipment(equip_artifact, itemID, itemTemplate, unitID, isPlayerUnit, completeCallback);

    /// <summary>
    /// Success raises the same HeroEquipSignal as EquipItem, here with the removed item, so the
    /// signal's arguments do not tell the two actions apart.
    /// </summary>
    public void TakeOffItem(
        string itemID,
        string itemTemplate,
        string unitID,
        bool isPlayerUnit,
        Action<bool, RemoteModel> completeCallback
    ) => ChangeEquipment(takeoff_artifact, itemID, itemTemplate, unitID, isPlayerUnit, completeCallback);

    /// <summary>
    /// A single id travels in a SimpleStringDto with its own event, whereas the list methods below
    /// use SellItemDto.
    /// </summary>
    public void SellItem(string itemID, Action onSellComplete) =>
        SendSaleRequest(item_sell, new SimpleStringDto { Data = itemID }, onSellComplete);

    public void SellItems(List<string> itemIDs, Action onSellComplete) =>
        SendSaleRequest(item_sell_pack, new SellItemDto { ItemsToSell = itemIDs }, onSellComplete);

    /// <summary>Sells runes or enchantments.</summary>
    public void SellRune(List<string> itemIDs, Action onSellComplete) =>
        SendSaleRequest(rune_sell, new SellItemDto { ItemsToSell = itemIDs }, onSellComplete);

    public void SellCatalyst(List<string> itemIDs, Action onSellComplete) =>
        SendSaleRequest(catalyst_sell, new SellItemDto { ItemsToSell = itemIDs }, onSellComplete);

    /// <param name="itemID">The id of the record, not of its template.</param>
    public void SellCurrency(string itemID, int count, Action onSellComplete) =>
        SendSaleRequest(currency_sell, new SellCurrencyDto { CurrencyToSell = itemID, Count = count }, onSellComplete);

    /// <summary>
    /// The callback does not run if the server refuses, so a view must not wait for it without
    /// another way out.
    /// </summary>
    public void GetNextLevelCharacteristics(BaseUnit unit, Action<TryOnItemCallbackModel> callback) =>
        RequestPreview(
            unit_get_level_up_data,
            new CharacterGetLevelUpDataRequest { Uid = unit.Id, NextLevel = unit.NextLevel },
            callback
        );

    public void GetNextRarityCharacteristics(BaseUnit unit, Action<TryOnItemCallbackModel> callback)
    {
        // At the highest rarity there is nothing to preview: no request is sent and the callback
        // never runs.
        if (!unit.IsMaxRarityReached)
            RequestPreview(unit_get_rarity_up_data, new CharacterGetLevelUpDataRequest { Uid = unit.Id }, callback);
    }

    public void GetNextLevelCost(BaseUnit unit, Action<UnitLevelUpTenOrLessModel> callback) =>
        RequestPreview(
            unit_up_cost_ten_or_less,
            new CharacterGetLevelsUpCostRequest { UnitId = unit.Id, CurrentLevel = unit.Level },
            callback
        );

    /// <summary>
    /// The event unit_up also serves stars and rarity, and EventCmd tells the server which of them
    /// is meant.
    /// </summary>
    public void IncreaseCharacterLevel(BaseUnit unit, Action<bool> onComplete) =>
        LevelUp(unit_up, UnitUpRequestDto.LEVEL_UP_CMD_EVENT, unit, levelCount: 1, onComplete);

    /// <summary>
    /// This event has a single meaning, so it needs no command. The request carries the target
    /// level, not the count: level 12 with a count of 5 sends 17.
    /// </summary>
    public void IncreaseManyCharacterLevels(BaseUnit unit, int levelCount, Action<bool> onComplete) =>
        LevelUp(unit_up_many_levels, command: null, unit, levelCount, onComplete);

    /// <summary>
    /// Level holds the target number of stars here, so a hero with 3 stars sends 4. There is no
    /// callback, but SendRequest still shows a refusal.
    /// </summary>
    public void IncreaseCharacterStar(BaseUnit unit) =>
        SendRequest(
            unit_up,
            new UnitUpRequestDto
            {
                UnitId = unit.Id,
                EventCmd = UnitUpRequestDto.STAR_UP_CMD_EVENT,
                Level = unit.StarsCount + 1,
            },
            onComplete: null
        );

    /// <summary>
    /// Level carries the numeric value of the next rarity, read when the request is built.
    /// </summary>
    public void IncreaseCharacterRarity(BaseUnit unit, Action<bool> onComplete) =>
        SendRequest(
            unit_up,
            new UnitUpRequestDto
            {
                UnitId = unit.Id,
                EventCmd = UnitUpRequestDto.RARITY_UP_CMD_EVENT,
                Level = (int)unit.NextRarity,
            },
            isDone =>
            {
                // The caller is told before the log is written. The log reads the rarity only now,
                // when the model already has the new state, so it records the rarity that was
                // reached.
                onComplete?.Invoke(isDone);
                if (isDone)
                    VantorLog.PrecreatedLogs.SendUnitRarityUp(unit.TemplateId, unit.Rarity.ToString());
            }
        );

    public void InviteCharacter(BaseUnit unit, Action<bool> onComplete) =>
        SendRequest(unit_unlock, new UnitUpRequestDto { UnitId = unit.Id }, onComplete);

    /// <param name="onRemoveAccountCallback">
    /// Called with the key of the error, or with an empty text after success. The caller must show the error.
    /// </param>
    public void RemoveAccount(Action<string> onRemoveAccountCallback) =>
        SendSilentRequest(player_try_delete_account, onRemoveAccountCallback);

    /// <summary>
    /// Follows the same contract as RemoveAccount: an empty text means success, and the caller must
    /// show any other text.
    /// </summary>
    public void RestoreAccount(Action<string> onRestoreAccountCallback) =>
        SendSilentRequest(player_try_undelete_account, onRestoreAccountCallback);

    /// <summary>
    /// Shared by equipping and taking off, which differ only in the event name. UnitType tells the
    /// server whether unitID belongs to a hero or a worker.
    /// </summary>
    void ChangeEquipment(
        RemoteEventName name,
        string itemID,
        string itemTemplate,
        string unitID,
        bool isPlayerUnit,
        Action<bool, RemoteModel> completeCallback
    ) =>
        remoteCommunication.InvokeEvent(
            name,
            new ModeHeroArtifactData
            {
                UnitId = unitID,
                ArtifactId = itemID,
                UnitType = isPlayerUnit ? "unit" : "worker",
            },
            reply =>
            {
                // Runs for success and refusal alike, and before the refusal is shown or the views
                // are told to refresh. The caller also gets the whole reply, so it can read more
                // than the flag.
                completeCallback?.Invoke(reply.Error == ServerError.OK, reply);
                if (Error.ShowRefusal(reply, LogCategory.REMOTE))
                    return;
                // Reached only after success. The models already hold the new equipment, so
                // listeners can read them at once.
                uiMessenger.Raise(UIEvents.UIEventsName.HEROES_UPDATED);
                gameMessenger.RaiseEvent(new HeroEquipSignal(unitID, itemID, itemTemplate));
            }
        );

    void SendSaleRequest(RemoteEventName name, IRemoteData request, Action onSellComplete) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                // Runs before the reply is checked, so it also follows a refused sale. Use it to
                // end a waiting state, not as proof that the items are gone.
                onSellComplete?.Invoke();
                Error.ShowRefusal(reply, LogCategory.REMOTE);
            }
        );

    /// <summary>
    /// T must be the reply type that belongs to the event. A reply of another type becomes null
    /// through the cast, so the callback would get null instead of an exception.
    /// </summary>
    void RequestPreview<T>(RemoteEventName name, IRemoteData request, Action<T> callback)
        where T : RemoteModel =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                if (!Error.ShowRefusal(reply, LogCategory.REMOTE))
                    callback?.Invoke(reply as T);
            }
        );

    void LevelUp(RemoteEventName name, string command, BaseUnit unit, int levelCount, Action<bool> onComplete)
    {
        // Computed before the request: when the reply arrives, the hero already has the new level.
        int level = unit.Level + levelCount;
        SendRequest(
            name,
            new UnitUpRequestDto
            {
                UnitId = unit.Id,
                EventCmd = command,
                Level = level,
            },
            isDone =>
            {
                // Logs the level captured above. Reading unit.Level here and adding the count
                // again would count the step twice: 12 to 17 would be logged as 22.
                if (isDone)
                    VantorLog.PrecreatedLogs.SendUnitLevelUp(unit.TemplateId, level);
                onComplete?.Invoke(isDone);
            }
        );
    }

    void SendRequest(RemoteEventName name, IRemoteData request, Action<bool> onComplete) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                // ShowRefusal does two jobs: it shows the error and returns true if there was one,
                // hence the negation.
                bool isDone = !Error.ShowRefusal(reply, LogCategory.REMOTE);
                onComplete?.Invoke(isDone);
            }
        );

    /// <summary>
    /// Skips ShowRefusal, so nothing appears on the screen from here. Success is mapped to an empty
    /// text, so the caller need not know ServerError.OK.
    /// </summary>
    void SendSilentRequest(RemoteEventName name, Action<string> callback) =>
        remoteCommunication.InvokeEvent(
            name,
            new SimpleStringDto(),
            reply => callback?.Invoke(reply.Error == ServerError.OK ? "" : reply.Error)
        );
}
