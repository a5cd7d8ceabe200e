/*
 * Plays the town as a user would, with pointer taps and the Escape key, and compares the sorted
 * names of the visible views with an expected list. Each test gets its own Pair that is already
 * playing and steps it 60 frames before the first check. Tap and Back hand input to the static
 * Device and then step the pair, so a check after them sees the screens some frames later.
 */
namespace Korvo.Tests.App;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>What a player does in the town: from screen to screen, by the buttons that he sees.</summary>
[Collection(nameof(OneClient))]
public sealed class TownTests : IDisposable
{
    readonly Pair _pair = new Pair().Play();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Names stand in sorted order with one space between them, exactly as Shown joins them.
    /// </summary>
    const string Town = "CurrencyScreenView TopBarView TownScreenView", Building = "BuildingScreenView CurrencyScreenView TopBarView";

    static string Shown => string.Join(' ', View.Live.Where(v => v.IsVisible).Select(v => v.ViewName).Order());

    static SceneObject Door(string message) => SceneObject.FindAll<NavButton>().First(b => b.ClickEvents.Contains(message)).Object;
    static SceneObject Part(string view, string name) => View.Find(view).Object.FindBelow(name);

    /// <summary>Taps the middle of an object, as often as wanted in one frame, and waits until the screens have changed.</summary>
    void Tap(SceneObject target, int times = 1, int frames = 60)
    {
        // The centre of the rect is local to the object, so it goes through world to screen
        // coordinates before the pointer can use it.
        Device.MovePointer(UiSpace.ToScreen(target.Rect.ToWorld(new Vector3(target.Rect.Rect.Center, 0))));
        for (; times > 0; times--)
        {
            Device.PressPointer();
            Device.ReleasePointer();
        }
        _pair.Step(frames);
    }

    void Back()
    {
        Device.PressKey(Key.Escape);
        _pair.Step(60);
    }

    [Fact]
    public void The_way_leads_to_screens_and_popups_and_back()
    {
        _pair.Step(60);
        Assert.Equal(Town, Shown);

        // Shown lists each visible view, so a window opened more than once by the three taps would
        // repeat its name and fail the comparison.
        Tap(Door("show_inventory_screen_node"), times: 3);
        Assert.Equal("InventoryWindow", Shown);
        _pair.See("Town 1 storage");
        string Described() => Part("InventoryWindow", "item").FindBelow("name").Get<Label>().Text;
        Assert.Equal("Padded Cap", Described());
        Tap(View.Find("InventoryWindow").Object.GetDown<AddToConcreteCacheDataView>().First(worn => worn.IsActiveAndEnabled).Object);
        Assert.NotEqual("Padded Cap", Described());
        Back();

        Tap(SceneObject.FindAll<AddToConcreteCacheDataView>()[0].Object, times: 2);
        Assert.Equal(Building, Shown);
        _pair.See("Town 2 building");
        Tap(Door("show_change_avatar_node"), frames: 5);
        Back(); // Too early: the popup is still on its way.
        Assert.Equal("BuildingScreenView ChangeAvatarPopupView CurrencyScreenView TopBarView", Shown);
        // The second tap on the closing popup must not reach through to the building screen and
        // close that as well.
        Tap(Part("ChangeAvatarPopupView", "close"), times: 2);
        Assert.Equal(Building, Shown);
        Back();
        Assert.Equal(Town, Shown);
    }

    [Fact]
    public void Back_from_the_town_asks_whether_to_leave_and_Back_again_stays()
    {
        _pair.Step(60);
        Back();
        Assert.True(DialogWindow.IsAnyShowed);
        _pair.See("Town 5 leaving");
        Back();
        Assert.Equal((false, false, Town), (DialogWindow.IsAnyShowed, Device.IsQuitting, Shown));
    }

    [Fact]
    public void Every_button_of_the_town_answers()
    {
        _pair.Step(60);
        // The buttons are collected once, before any tap, so the loop has to be back in the town
        // for each of them.
        foreach (var button in SceneObject.FindAll<Button>())
        {
            Tap(button.Object);
            Assert.True(Shown != Town || _pair.Get<NotificationController>().CurrentNotification != null, button.Name);
            if (Shown != Town) Back();
            // A notification that is still current would count as the answer of the next button,
            // so more frames pass in between.
            _pair.Step(120);
        }
    }

    [Fact]
    public void A_chosen_portrait_is_worn_from_now_on()
    {
        _pair.Step(60);
        Tap(Door("show_change_avatar_node"));
        // The popup's name sorts before "CurrencyScreenView", so it can simply be put in front of
        // the town's list.
        Assert.Equal("ChangeAvatarPopupView " + Town, Shown);
        Assert.False(Part("ChangeAvatarPopupView", "confirm").ActiveSelf);

        Tap(Part("ChangeAvatarPopupView", "avatars").GetDown<CacheItemDataView>()[2].Object);
        _pair.See("Town 3 portraits");
        Tap(Part("ChangeAvatarPopupView", "confirm"));
        Assert.Equal(Town, Shown);
        Assert.Equal("face-healer", _pair.Get<PlayerAccountInfo>().AvatarIcon.Value);
        _pair.See("Town 4 new portrait");
    }
}
