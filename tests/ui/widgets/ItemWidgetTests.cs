namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>Widgets that need the data of a real player.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ItemWidgetTests : SignedInFixture
{
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void A_price_turns_red_when_the_player_has_too_little(int more, bool canPay)
    {
        var element = new SceneObject("price", null, isUi: true);
        var model = element.AddComponent<SubDataViewModel>();
        var label = element.AddComponent<Label>();
        var view = element.AddComponent<ResourceColorDataView>();
        long owned = _pair.GetService<PlayerCurrencies>().GetCurrencyItem("soft").ItemCount;
        var price = _pair.GetService<ItemFactory>().GetItem(ItemType.COIN.Of("soft", owned + more));
        model.SetData(price, dataName: "");
        view.ChangeSourceColor(Color.Black); // The colour of a price that the player can pay.
        Assert.Equal(canPay ? Color.Black : Color.Parse("FF8A7A"), label.Color);
    }

    LockButtonAnimationComponent CreatePadlock()
    {
        var card = new SceneObject("card", null, isUi: true);
        var padlock = Korvo.Core.Content.ResourceManager.Instance.Instantiate("LockButton", new(card.Transform));
        _pair.WaitUntil(() => padlock.Handle.IsDone, "the padlock");
        return padlock.Handle.Result.GetComponent<LockButtonAnimationComponent>();
    }

    /// <summary>The player sees at once that his tap has worked. The server locks the item later.</summary>
    [Fact]
    public void The_padlock_closes_while_the_item_is_still_unlocked()
    {
        var padlock = CreatePadlock();
        string GetIcon() => padlock.Transform.Children.Single(icon => icon.Object.ActiveSelf).Name;

        // Nothing changes while no item is selected.
        padlock.PlayLockAnimation();
        Assert.Equal("open", GetIcon());

        var item = _pair.GetService<Player>().ArtifactsStorage.AllItems.Values.OfType<ItemArtifact>().First();
        _pair.GetService<CacheDataController>().AddCacheData("SelectedItem", item);
        padlock.PlayLockAnimation();
        Assert.Equal("shut", GetIcon());
        Assert.False(item.IsLocked);

        // Shows the real state of the item.
        padlock.UpdateLockStatus();
        Assert.Equal("open", GetIcon());
    }
}
