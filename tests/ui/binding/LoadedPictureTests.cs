/*
 * Checks how images, world sprites and template holders swap what they show when content is
 * requested by key. OpenWith builds the window and supplies two pictures, "a" and "b", and two
 * empty templates, "K" and "L", so keys such as "gone" lead nowhere. Loading and fading take
 * frames: a test makes its requests, steps the fixture and then reads the sprite, the alpha or the
 * children. Several requests without a step between them compete, and the last one must win.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.UI;

/// <summary>Pictures and templates that windows load by key.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LoadedPictureTests : BoundWindowFixture
{
    const string Picture =
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><rect width="8" height="8"/></svg>""";

    void OpenWith(string inside) =>
        OpenWindow(inside, ("a.svg", Picture), ("b.svg", Picture), ("K.xml", "<Object/>"), ("L.xml", "<Object/>"));

    /// <summary>
    /// The alpha is printed as it is, so "alpha 1" matches only a finished fade. Tests look at a
    /// running fade with a range instead.
    /// </summary>
    static string DescribeImage(Image image) => $"{image.Sprite?.Name ?? "nothing"}, alpha {image.RenderAlpha}";

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void Only_the_last_requested_picture_fades_in(string withCache)
    {
        // With waitForLoad, the image starts out invisible instead of showing an empty box.
        OpenWith($"<Image name='image' is='ImageComponent' useSpriteController='{withCache}' waitForLoad='yes'/>");
        var image = GetPart<Image>("image");
        var component = GetPart<ImageComponent>("image");
        // Counts the reports over the whole test. The last assertion depends on it never being
        // reset.
        int reports = 0;
        component.OnLoaded += _ => reports++;
        Assert.Equal("nothing, alpha 0", DescribeImage(image));

        // No frame passes between these two requests, so the second overtakes the first. One is a
        // plain string and the other a reference, and both forms must work.
        component.SetOutput("a");
        component.SetOutput(new ContentReference("b"));
        // Eight frames are enough to load and start the fade, but not to end it. The 15 after them
        // complete it. A different fade time would need other numbers here.
        Fixture.Step(8);
        Assert.Equal("b", image.Sprite.Name);
        Assert.InRange(image.RenderAlpha, 0.1, 0.9);
        Fixture.Step(15);
        Assert.Equal("b, alpha 1", DescribeImage(image));

        // While it is hidden, the component only stores the name of the picture.
        image.Object.SetActive(false);
        // There is no such picture. Had the hidden component tried to load it, the log would
        // mention it, which is checked below.
        component.SetOutput("gone");
        component.SetOutput("a");
        // The same number of frames completes the change once the image is visible, so "b" staying
        // here is not just a matter of time.
        Fixture.Step(30);
        Assert.Equal("b", image.Sprite.Name);
        image.Object.SetActive(true);
        Fixture.Step(30);
        Assert.Equal("a, alpha 1", DescribeImage(image));
        Assert.DoesNotContain(Fixture.Log, line => line.Contains("gone"));

        image.Object.SetActive(false);
        // No step follows, so the replacement must appear at full alpha as soon as the object is
        // active, without a fade.
        component.SetOutput(null);
        image.Object.SetActive(true);
        Assert.Equal($"{UiTheme.MissingPicture}, alpha 1", DescribeImage(image));
        // The image has shown "b", "a" and the replacement by now, but OnLoaded came only once.
        Assert.Equal(1, reports);
    }

    [Fact]
    public void A_sprite_in_the_world_also_fades_in()
    {
        // A SpriteRenderer fades through the alpha of its own color, so the test reads Color.A.
        // The final comparison with white also shows that the other channels end up untinted.
        OpenWith("<Object name='sign' is='SpriteRenderer SpriteRendererComponent' useSpriteController='yes'/>");
        var sign = GetPart<SpriteRenderer>("sign");
        Assert.Equal(0, sign.Color.A);
        GetPart<SpriteRendererComponent>("sign").SetOutput("a");
        Fixture.Step(8);
        Assert.InRange(sign.Color.A, 0.1, 0.9);
        Fixture.Step(15);
        Assert.Equal(("a", Color.White), (sign.Sprite.Name, sign.Color));
    }

    /// <summary>
    /// In the second case the replacement is missing as well, so the picture of the theme has to
    /// step in.
    /// </summary>
    [Theory]
    [InlineData("a", "a")]
    [InlineData("gone too", UiTheme.MissingPicture)]
    public void A_missing_picture_is_replaced_and_counts_as_loaded(string replacement, string shown)
    {
        OpenWith("<Image name='image'/>");
        var image = GetPart<Image>("image");
        bool isLoaded = false;
        // The logic is used here without a component around it, so the test hands it the
        // controller and the replacement itself, before the first request.
        var logic = new BaseImageLogic(image, owner: image, onLoadComplete: () => isLoaded = true);
        logic.SetSpriteController(Fixture.GetService<SpriteController>());
        logic.SetDefaultImage(replacement);
        logic.SetOutput("gone");
        Fixture.Step(30);
        Assert.Equal($"{shown}, alpha 1", DescribeImage(image));
        Assert.True(isLoaded);
    }

    public string MissingPicture = "gone";
    public readonly bool False;

    [Theory]
    [InlineData("data='@Test.MissingPicture'")]
    [InlineData("data='@Test.NoSuchMember'")]
    [InlineData("data='@Test.MissingPicture' active='@Test.False'")] // The image is hidden.
    public void A_window_does_not_wait_for_a_picture_that_cannot_load(string binding)
    {
        // The window shows its spinner until the content has loaded. If one of these images never
        // counted as loaded, the panel would stay hidden and the spinner active.
        OpenWith(
            $"""
            <Add is="BaseWindow" content="panel" waiter="spinner"/><Object name="spinner"/>
            <Object name="panel" is="CanvasGroup"><Image is="ImageDataView" waitForLoad="yes" {binding}/></Object>
            """
        );
        Assert.Equal(1, GetPart<CanvasGroup>("panel").Alpha);
        Assert.False(Window.FindDescendant("spinner").ActiveSelf);
    }

    [Fact]
    public void The_sprite_cache_keeps_a_picture_while_it_is_shown_or_loading()
    {
        OpenWith(
            "<Image name='one' is='ImageComponent' useSpriteController='yes'/><Image name='two' is='ImageComponent' useSpriteController='yes'/>"
        );
        var cache = Fixture.GetService<SpriteController>();
        // Asking has an effect: the signal first drops the pictures that nobody uses. The result
        // joins the remaining names in a fixed order, such as "ab".
        string ReleaseUnusedAndGetTheOthers()
        {
            Fixture.GetService<GameMessenger>().RaiseEvent(new ReleaseSpritesSignal());
            return string.Concat(new[] { "a", "b" }.Where(cache.IsSpriteInCache));
        }

        // Both images load the same picture.
        GetPart<ImageComponent>("one").SetOutput("a");
        GetPart<ImageComponent>("two").SetOutput("a");
        // No frame has passed since the requests, so "a" is still loading. That alone must protect
        // it.
        Assert.Equal("a", ReleaseUnusedAndGetTheOthers());
        Fixture.Step(30);
        Assert.Equal("a", GetPart<Image>("one").Sprite.Name);
        Assert.Same(GetPart<Image>("one").Sprite, GetPart<Image>("two").Sprite);

        // The second image still shows it, so the first can return to it without any delay.
        GetPart<ImageComponent>("one").SetOutput("b");
        Fixture.Step(30);
        Assert.Equal("ab", ReleaseUnusedAndGetTheOthers());
        GetPart<ImageComponent>("one").SetOutput("a");
        Assert.Equal("a, alpha 1", DescribeImage(GetPart<Image>("one")));

        // Only image "one" is left and it shows "a", so "b", which it showed before, is dropped.
        Window.FindDescendant("two").Destroy();
        Assert.Equal("a", ReleaseUnusedAndGetTheOthers());
        Window.Destroy();
        // With the window gone nobody uses "a", and after this message it must have left the
        // cache.
        Fixture.SendMessage("BattleLoadedComplete");
        Assert.False(cache.IsSpriteInCache("a"));
    }

    [Fact]
    public void UIPrefabComponent_shows_only_the_last_requested_template()
    {
        OpenWith("<Object name='place' is='UIPrefabComponent'/>");
        var place = GetPart<UIPrefabComponent>("place");
        var made = new List<string>();
        place.LoadComplete += instance => made.Add(instance.Name);
        string Request(params string[] templates)
        {
            // A null entry clears the place. All entries are set before the first step, so they
            // compete with each other.
            foreach (string template in templates)
                place.Set(template == null ? null : new(template));
            Fixture.Step(4);
            return string.Join(' ', place.Transform.Children.Select(c => c.Name));
        }

        Assert.Equal("K", Request("K", "K"));
        Assert.Equal("K", Request("K"));
        Assert.Equal("K", Request("Gone")); // There is no such template, so the old one stays.
        Assert.Equal("L", Request("K", "L"));
        // The brackets matter: a bare null would be taken as the whole array, and the loop would
        // fail.
        Assert.Equal("", Request([null]));
        Assert.Equal("", Request("K", null));
        // Repeated, missing and overtaken requests create nothing, so six calls make just two
        // instances.
        Assert.Equal(["K", "L"], made);
    }
}
