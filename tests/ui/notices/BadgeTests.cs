/*
 * Checks how the badge controller matches, clears and restores badges. The first tests use
 * CreateController to join a real controller to Source, a small in-memory list of client badges,
 * and ask it about Things built from paths. A later test signs in to the local server and follows
 * server badges while gear is read or lost. The last ones play a session and check the marks on
 * the screen and how long an item must be in view. Client badges are kept by their source and
 * server badges by the server, so clearing them takes different routes.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Game.DTO.NotificationBadgeType;

/// <summary>Badges on new things: where they appear, and what removes them.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class BadgeTests
{
    const string Mark = "news";
    const string StorageMark = "storage/news";

    /// <summary>Something that can have a badge: "hero/sword" belongs to a hero, and "hero/a,b" has two ids.</summary>
    sealed class Thing(string path) : INotificationBadge
    {
        /// <summary>
        /// Parents are built by recursion until no slash is left: "hero/sword/gem" gets the parent
        /// "hero/sword", which gets the parent "hero", which has none.
        /// </summary>
        INotificationBadge _parent = path.Contains('/') ? new Thing(path[..path.LastIndexOf('/')]) : null;

        public INotificationBadge BadgeInterface => this;

        /// <summary>
        /// Only the part after the last slash gives the ids, so "hero/shield,sword" has "shield"
        /// and "sword", while "hero" belongs to the parent.
        /// </summary>
        public List<string> GetId() => [.. path.Split('/')[^1].Split(',')];

        public INotificationBadge GetParent() => _parent;

        public void SetParent(INotificationBadge parent) => _parent = parent;
    }

    sealed class Source(params string[] paths) : INotificationSource
    {
        /// <summary>
        /// It stays empty until LoadNotifications or RecreateNotification fills it from the paths.
        /// </summary>
        List<NotificationBadgeData> _records = [];
        public int Saves;

        public event Action OnSourceUpdated;

        public List<NotificationBadgeData> GetNotifications() => _records;

        /// <summary>
        /// Remove takes out one record at most, so a twin with the same path stays. The result is
        /// false if the record is not in the list.
        /// </summary>
        public bool UnmarkNotification(NotificationBadgeData record) => _records.Remove(record);

        /// <summary>
        /// The list is built anew from the paths, so records removed earlier come back.
        /// "hero/sword" becomes the two entries "hero" and "sword"; an empty path becomes an empty
        /// list, not a list with one empty id.
        /// </summary>
        public void RecreateNotification() =>
            _records = [
                .. paths.Select(path => new NotificationBadgeData
                {
                    Type = BETTER_ITEM,
                    IsClientNotification = true,
                    HierarchyList = [.. path.Split('/', StringSplitOptions.RemoveEmptyEntries)],
                }),
            ];

        public void SaveNotifications() => Saves++;

        /// <summary>
        /// The event is raised without a null check, so somebody must have subscribed before this
        /// is called.
        /// </summary>
        public void LoadNotifications()
        {
            RecreateNotification();
            OnSourceUpdated();
        }
    }

    static NotificationBadgeController CreateController(ClientServerPair pair, Source source)
    {
        var badges = new NotificationBadgeController(
            [source],
            pair.GetService<UIMessenger>(),
            pair.GetService<GameMessenger>(),
            pair.GetService<RemoteCommunication>()
        );
        // Initialize has to come before the source loads, so that the controller is ready for the
        // source's update event.
        badges.Initialize();
        source.LoadNotifications();
        return badges;
    }

    static void RunTurn(ClientServerPair pair, Action<Turn> act)
    {
        // The turn changes the server's data; the steps after it give the client time to receive
        // the change.
        pair.RunTurn(act);
        pair.Step(10);
    }

    /// <summary>Gives the player a piece of gear that he does not have yet.</summary>
    static List<InventoryItemDto> GiveGear(Turn turn, int count = 1)
    {
        // Gear counts as known by its template, since a further copy of an owned kind would get no
        // badge. If the player had every kind, Find would return null and the test would stop
        // here.
        var known = turn.Account.Inventory.Select(item => item.TemplateId).ToHashSet();
        return turn.Grant(ItemType.ITEM.Of(turn.Config.ItemArtifacts.Find(gear => !known.Contains(gear.ID)).ID, count));
    }

    /// <summary>Checks whether a thing shows a badge, and whether it clears the badge.</summary>
    static void CheckBadge(string badgePath, string thingPath, bool isShown, bool isCleared)
    {
        using var pair = new ClientServerPair();
        var badges = CreateController(pair, new(badgePath));
        var thing = new Thing(thingPath);
        Assert.Equal(isShown, badges.IsBadgeActive(BETTER_ITEM, thing));
        // A badge of one type must not show up under another, even for the same thing.
        Assert.False(badges.IsBadgeActive(MAIL, thing));

        badges.Unmark(BETTER_ITEM, thing);
        // Asked without a thing, the controller reports any badge of the type, so this shows
        // whether the only badge is really gone and not just hidden from this thing.
        bool isAnyLeft = badges.IsBadgeActive(BETTER_ITEM);
        Assert.Equal(isCleared, !isAnyLeft);
    }

    /// <summary>
    /// A thing shows the badge if one path is the start of the other, counted from the root: "hero"
    /// and "hero/sword/gem" both fit "hero/sword", but "sword" alone does not. Clearing needs the
    /// full path to match.
    /// </summary>
    [Theory]
    [InlineData("hero/sword", true, true)]
    [InlineData("hero", true, false)] // It leads the player to the sword.
    [InlineData("hero/sword/gem", true, false)]
    [InlineData("hero/shield", false, false)]
    [InlineData("sword", false, false)]
    public void The_badge_of_a_sword_is_shown_along_its_path_and_cleared_at_its_end(
        string thing,
        bool isShown,
        bool isCleared
    ) => CheckBadge("hero/sword", thing, isShown, isCleared);

    [Fact]
    public void A_thing_with_several_ids_has_the_badges_of_all_of_them() =>
        CheckBadge("hero/sword", "hero/shield,sword", isShown: true, isCleared: true);

    /// <summary>
    /// The parent "storage,hero" counts as "storage", so the thing is looked up as "storage/sword"
    /// and misses the badge.
    /// </summary>
    [Fact]
    public void Only_the_first_id_of_a_parent_belongs_to_the_path() =>
        CheckBadge("hero/sword", "storage,hero/sword", isShown: false, isCleared: false);

    /// <summary>
    /// The empty path gives a record with no ids, which fits whatever thing is asked about but is
    /// never the exact match that clearing needs.
    /// </summary>
    [Fact]
    public void A_badge_without_a_path_is_shown_on_everything_and_nothing_clears_it() =>
        CheckBadge("", "hero", isShown: true, isCleared: false);

    /// <summary>
    /// This way of clearing badges is meant for those of the server. Those of the client return with the next update,
    /// because their source still has them.
    /// </summary>
    [Theory]
    [InlineData("sword", "shield")]
    [InlineData("sword", "sword")] // Two badges can have the same id.
    public void Clearing_a_list_of_badges_removes_none_from_the_sources_of_the_client(string first, string second)
    {
        using var pair = new ClientServerPair();
        var source = new Source(first, second);
        var badges = CreateController(pair, source);
        int changes = 0;
        // The subscription comes after the setup, so messages sent while the badges were loaded
        // are not counted.
        pair.GetService<UIMessenger>().Subscribe("NotificationBadgeUpdated", _ => changes++);

        // The overload with a list hides the badges in the controller only: both records stay in
        // the source and nothing is saved.
        badges.Unmark(BETTER_ITEM, [new Thing(first), new Thing(second)]);
        Assert.False(badges.IsBadgeActive(BETTER_ITEM));
        Assert.Equal(2, source.GetNotifications().Count);
        Assert.Equal(0, source.Saves);

        // The signal makes the controller collect its badges again, and the untouched records
        // bring both back.
        pair.GetService<GameMessenger>().RaiseEvent(new PlayerDataUpdateSignal());
        Assert.True(badges.IsBadgeActive(BETTER_ITEM, new Thing(first)));
        Assert.True(badges.IsBadgeActive(BETTER_ITEM, new Thing(second)));
        Assert.Equal(0, changes); // This message is only for badges that are gone for good.
    }

    [Theory]
    [InlineData("shield")]
    [InlineData("sword")] // Of two badges with the same id, only one is removed.
    public void Clearing_a_client_badge_by_its_id_removes_it_from_its_source(string otherBadge)
    {
        using var pair = new ClientServerPair();
        var source = new Source("sword", otherBadge);
        var badges = CreateController(pair, source);
        int changes = 0;
        pair.GetService<UIMessenger>().Subscribe("NotificationBadgeUpdated", _ => changes++);

        badges.Unmark(BETTER_ITEM, "bow"); // There is no such badge.
        Assert.Equal(2, source.GetNotifications().Count);
        Assert.True(badges.IsBadgeActive(BETTER_ITEM));
        Assert.Equal(0, changes);
        Assert.Equal(1, source.Saves); // It is saved all the same.

        badges.Unmark(BETTER_ITEM, "sword");
        // One record must be left, and it must be the other one: "shield" in the first case, the
        // second "sword" in the other.
        Assert.Equal([otherBadge], Assert.Single(source.GetNotifications()).HierarchyList);
        // The unknown id sent no message, so the one counted here comes from the badge that was
        // removed.
        Assert.Equal(1, changes);
        Assert.Equal(2, source.Saves);
    }

    [Fact]
    public void After_its_end_the_service_only_knows_the_badges_of_the_server()
    {
        using var pair = new ClientServerPair();
        var badges = CreateController(pair, new("sword"));
        badges.Dispose();
        // Setting the server's empty list makes the controller renew its badges. The source still
        // holds "sword", but after Dispose it is no longer asked.
        badges.SetData(new() { Notifications = [] });
        Assert.False(badges.IsBadgeActive(BETTER_ITEM));
    }

    [Fact]
    public void Two_badges_with_the_same_id_are_cleared_one_after_the_other()
    {
        using var pair = new ClientServerPair();
        var badges = CreateController(pair, new("sword", "sword"));
        badges.Unmark(BETTER_ITEM, "sword");
        Assert.True(badges.IsBadgeActive(BETTER_ITEM));

        badges.Unmark(BETTER_ITEM, "sword");
        Assert.False(badges.IsBadgeActive(BETTER_ITEM));
    }

    [Fact]
    public void Server_badges_disappear_with_the_next_update_after_reading_or_losing_the_gear()
    {
        // This test takes the controller from the client's services and not from CreateController,
        // because it needs the badges that the server sends after signing in.
        using var pair = new ClientServerPair().SignIn().Step(10);
        var badges = pair.GetService<NotificationBadgeController>();
        // The list is computed at each call, so it shows the state after the latest step and not
        // that of the start.
        INotificationBadge[] GetMarkedItems() =>
            [
                .. pair.GetService<Player>()
                    .ArtifactsStorage.AllItems.Values.OfType<INotificationBadge>()
                    .Where(item => badges.IsBadgeActive(INVENTORY, item)),
            ];

        // A new player has one new item. Its badge stays until the server has replied.
        badges.Unmark(INVENTORY, Assert.Single(GetMarkedItems()));
        Assert.Single(GetMarkedItems());
        pair.Step(10);
        Assert.False(badges.IsBadgeActive(INVENTORY));

        // Of two more, the first is read.
        List<InventoryItemDto> gear = null;
        // The two copies are separate inventory items with their own ids, so one can be read while
        // the other stays new.
        RunTurn(pair, turn => gear = GiveGear(turn, 2));
        // The unknown id "none" must neither make the request fail nor keep the real one from
        // being read.
        Assert.Equal(
            ServerError.OK,
            pair.SendRequest(
                RemoteEventName.notification_read,
                new ReadNotificationModel { Notifications = ["none", gear[0].Id] }
            ).Error
        );
        pair.Step(10);
        Assert.Single(GetMarkedItems());

        // Another copy of an owned item is not new.
        RunTurn(pair, turn => turn.Grant(ItemType.ITEM.Of(gear[0].TemplateId)));
        Assert.Single(GetMarkedItems());

        // The second one is lost without having been read.
        RunTurn(pair, turn => turn.SpendItem(gear[1].Id));
        Assert.False(badges.IsBadgeActive(INVENTORY));
    }

    [Fact]
    public void New_gear_keeps_a_badge_on_the_storage_until_the_player_looks() =>
        PlaySession.New.Run(game =>
        {
            game.ExpectVisible(StorageMark).CheckScreen("Badges 1 town");
            // The three seconds pass after going back, so they do not count as time spent looking
            // at the storage.
            game.Tap("Storage").CheckScreen("Badges 2 storage").ExpectVisible(Mark).GoBack().Wait(3);
            game.ExpectVisible(StorageMark); // A short look is not enough.

            // This visit is long enough: 2.5 seconds in the storage clear the mark there, and with
            // it the one in town.
            game.Tap("Storage").Wait(2.5);
            Assert.Empty(Screen.FindObjects(Mark));
            game.GoBack();
            Assert.Empty(Screen.FindObjects(StorageMark));

            RunTurn(game.Pair, turn => GiveGear(turn));
            game.ExpectVisible(StorageMark).Tap("Storage").Tap("Weapons");
            // The view sits inside the card, so its parent is what gets tapped. First picks a card
            // whose mark is showing and throws if there is none. The tap is expected to clear the
            // badge without a further wait.
            game.Tap(
                SceneObject
                    .FindActiveComponents<NotificationBadgeDelayedHideDataView>()
                    .Select(view => view.Transform.Parent.Object)
                    .First(card => card.FindDescendant(Mark).ActiveInHierarchy)
            );
            Assert.False(game.GetService<NotificationBadgeController>().IsBadgeActive(INVENTORY));
        });

    [Theory]
    [
        InlineData("moved", false),
        InlineData("hidden", false),
        InlineData("destroyed", false),
        InlineData("another", false),
        InlineData("kept", true)
    ]
    public void A_badge_is_cleared_only_while_the_same_item_is_fully_visible(string fate, bool isRead) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.Tap("Storage");
            // A new player has one new item, so Single also checks that just one view in the
            // storage holds something that can have a badge.
            var view = SceneObject
                .FindActiveComponents<NotificationBadgeDelayedHideDataView>()
                .Single(view => view.IsActiveAndEnabled && view.Data is INotificationBadge);
            // Each change has to happen before the delay of the view runs out. Here the card is
            // moved to the left edge of the screen, so that it is no longer fully visible.
            if (fate == "moved")
                view.Object.Rect.Position = UiSpace.ToWorld(new(1, Device.Height / 2f));
            else if (fate == "hidden")
                view.Object.SetActive(false);
            else if (fate == "destroyed")
                view.Object.Destroy();
            else if (fate == "another")
                view.SetData(new Thing("other"));
            // This is longer than the 2.5 seconds that suffice in the test above. "kept" changes
            // nothing and proves that the wait is long enough, as otherwise the other cases would
            // pass for the wrong reason.
            game.Wait(3);
            // The badge must be gone exactly when the item counts as read. For "another" the
            // question is still about the first item, as the badge of INVENTORY belongs to it and
            // not to the Thing shown in its place.
            Assert.Equal(!isRead, game.GetService<NotificationBadgeController>().IsBadgeActive(INVENTORY));
        });
}
