namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.UI;

/// <summary>Pictures and templates that windows load by key.</summary>
[Collection(nameof(OneClient))]
public sealed class LoadedPictureTests : BoundWindowTests
{
    const string Picture =
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><rect width="8" height="8"/></svg>""";

    void OpenWith(string inside) =>
        Open(inside, ("a.svg", Picture), ("b.svg", Picture), ("K.xml", "<Object/>"), ("L.xml", "<Object/>"));

    static string Seen(Image image) => $"{image.Sprite?.Name ?? "nothing"}, alpha {image.RenderAlpha}";

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void The_last_picture_asked_for_fades_in(string withCache)
    {
        OpenWith($"<Image name='image' is='ImageComponent' useSpriteController='{withCache}' waitForLoad='yes'/>");
        var image = Part<Image>("image");
        var component = Part<ImageComponent>("image");
        int reports = 0;
        component.OnLoaded += _ => reports++;
        Assert.Equal("nothing, alpha 0", Seen(image));

        component.SetOutput("a");
        component.SetOutput(new ContentReference("b"));
        Stage.Step(8);
        Assert.Equal("b", image.Sprite.Name);
        Assert.InRange(image.RenderAlpha, 0.1, 0.9);
        Stage.Step(15);
        Assert.Equal("b, alpha 1", Seen(image));

        // While it is hidden, the component only stores the name of the picture.
        image.Object.SetActive(false);
        component.SetOutput("gone");
        component.SetOutput("a");
        Stage.Step(30);
        Assert.Equal("b", image.Sprite.Name);
        image.Object.SetActive(true);
        Stage.Step(30);
        Assert.Equal("a, alpha 1", Seen(image));
        Assert.DoesNotContain(Stage.Log, line => line.Contains("gone"));

        image.Object.SetActive(false);
        component.SetOutput(null);
        image.Object.SetActive(true);
        Assert.Equal($"{Skin.MissingPicture}, alpha 1", Seen(image));
        Assert.Equal(1, reports);
    }

    [Fact]
    public void A_picture_fades_in_in_the_world_too()
    {
        OpenWith("<Object name='sign' is='SpriteRenderer SpriteRendererComponent' useSpriteController='yes'/>");
        var sign = Part<SpriteRenderer>("sign");
        Assert.Equal(0, sign.Color.A);
        Part<SpriteRendererComponent>("sign").SetOutput("a");
        Stage.Step(8);
        Assert.InRange(sign.Color.A, 0.1, 0.9);
        Stage.Step(15);
        Assert.Equal(("a", Color.White), (sign.Sprite.Name, sign.Color));
    }

    [Theory]
    [InlineData("a", "a")]
    [InlineData("gone too", Skin.MissingPicture)]
    public void A_missing_picture_is_replaced_and_ends_the_wait(string replacement, string shown)
    {
        OpenWith("<Image name='image'/>");
        var image = Part<Image>("image");
        bool isLoaded = false;
        var logic = new BaseImageLogic(image, image, () => isLoaded = true);
        logic.SetSpriteController(Stage.Get<SpriteController>());
        logic.SetDefaultImage(replacement);
        logic.SetOutput("gone");
        Stage.Step(30);
        Assert.Equal($"{shown}, alpha 1", Seen(image));
        Assert.True(isLoaded);
    }

    public string Gone = "gone";

    [Theory]
    [InlineData("data='@Test.Gone'")]
    [InlineData("data='@Test.Nothing'")]
    [InlineData("data='@Test.Gone' active='@Test.Gone = null'")]
    public void No_window_waits_for_a_picture_that_will_not_come(string binding)
    {
        OpenWith(
            $"""
            <Add is="BaseWindow" content="panel" waiter="spinner"/><Object name="spinner"/>
            <Object name="panel" is="CanvasGroup"><Image is="ImageDataView" waitForLoad="yes" {binding}/></Object>
            """
        );
        Assert.Equal(1, Part<CanvasGroup>("panel").Alpha);
        Assert.False(Window.FindDescendant("spinner").ActiveSelf);
    }

    [Fact]
    public void The_cache_loads_a_picture_once_and_keeps_it_while_somebody_shows_or_awaits_it()
    {
        OpenWith(
            "<Image name='one' is='ImageComponent' useSpriteController='yes'/><Image name='two' is='ImageComponent' useSpriteController='yes'/>"
        );
        var cache = Stage.Get<SpriteController>();
        string Kept()
        {
            Stage.Get<GameMessenger>().RaiseEvent(new ReleaseSpritesSignal());
            return string.Concat(new[] { "a", "b" }.Where(cache.IsSpriteInCache));
        }

        Part<ImageComponent>("one").SetOutput("a");
        Part<ImageComponent>("two").SetOutput("a");
        Assert.Equal("a", Kept());
        Stage.Step(30);
        Assert.Equal("a", Part<Image>("one").Sprite.Name);
        Assert.Same(Part<Image>("one").Sprite, Part<Image>("two").Sprite);

        Part<ImageComponent>("one").SetOutput("b");
        Stage.Step(30);
        Assert.Equal("ab", Kept());
        Part<ImageComponent>("one").SetOutput("a");
        Assert.Equal("a, alpha 1", Seen(Part<Image>("one"))); // Without any delay.
        Window.FindDescendant("two").Destroy();
        Assert.Equal("a", Kept());
        Window.Destroy();
        Stage.Raise("BattleLoadedComplete");
        Assert.False(cache.IsSpriteInCache("a"));
    }

    [Fact]
    public void A_place_holds_the_last_template_asked_for()
    {
        OpenWith("<Object name='place' is='UIPrefabComponent'/>");
        var place = Part<UIPrefabComponent>("place");
        var made = new List<string>();
        place.LoadComplete += instance => made.Add(instance.Name);
        string Holds(params string[] keys)
        {
            foreach (string key in keys)
                place.Set(key == null ? null : new(key));
            Stage.Step(4);
            return string.Join(' ', place.Transform.Children.Select(c => c.Name));
        }

        Assert.Equal(
            ["K", "K", "K", "L", "", ""],
            [Holds("K", "K"), Holds("K"), Holds("Gone"), Holds("K", "L"), Holds([null]), Holds("K", null)]
        );
        Assert.Equal(["K", "L"], made);
    }
}
