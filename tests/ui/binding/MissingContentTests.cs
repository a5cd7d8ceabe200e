/*
 * Opens a window whose icon, price, text and list template are all missing, and checks that it
 * still loads, shows replacements and logs each gap once. The fixture gets the template and its
 * context as content in memory, and Model as the source "Test". The window is created three times
 * with one fixture, so that repeated log lines would show up.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class MissingContentTests : IDisposable
{
    /// <summary>
    /// Two images ask for the same missing icon, so even a single window could log it twice.
    /// </summary>
    const string Window = """
        <Object is="ContextDataViewModel">
          <Image name="picture" picture="@Icon"/>
          <Image name="other" picture="@Icon"/>
          <Label name="price" text="@Price"/>
          <Object name="list" is="Column PrefabsCollection PrefabsDataView" waitForLoad="yes" data="@Things" item="NoSuchTemplate"/>
          <Label name="text"><Add is="UniversalTextComponent" richText="this"/><Add is="LocalizationTextComponent" textComponent="this" key="no.such.text"/></Label>
        </Object>
        """;

    /// <summary>
    /// Maps the names used in the template to paths in the model. "Price" leads to a member that
    /// Model does not have, while "Icon" leads to a real one whose value names no picture.
    /// </summary>
    static readonly object Contexts = new[]
    {
        new
        {
            ContextName = "Window",
            Data = new[]
            {
                new { Name = "Icon", Path = "Test.Icon" },
                new { Name = "Price", Path = "Test.NoSuchMember" },
                new { Name = "Things", Path = "Test.Things" },
            },
        },
    };

    sealed class Model
    {
        public string Icon = "no-such-icon";
        public List<object> Things = ["a", "b"];
    }

    readonly InterfaceFixture _fixture = new(
        new MemoryContent(("ContextData.json", Json.Write(Contexts)), ("Window.xml", Window)),
        null,
        new TestSource("Test", new Model())
    );

    /// <summary>
    /// Localization is static, so it is reset here. Otherwise the language set by the test would
    /// carry over to later ones.
    /// </summary>
    public void Dispose()
    {
        _fixture.Dispose();
        Localization.Reset();
    }

    [Fact]
    public void Missing_content_is_replaced_and_logged_once()
    {
        UiTheme.Load();
        Localization.Init(DeviceLanguage.English);
        for (int i = 0; i < 3; i++)
        {
            var window = _fixture.ShowTemplate("Window");
            // Updates the bindings at once. The frames after it leave time for loading and for the
            // fade, which must have reached alpha 1.
            window.GetComponent<ContextDataViewModel>().ExecuteUpdate();
            _fixture.Step(20);

            var picture = window.FindDescendant("picture").GetComponent<Image>();
            Assert.Equal(UiTheme.MissingPicture, picture.Sprite.Name);
            Assert.Equal(1, picture.RenderAlpha);

            // A missing value is replaced by its name, a missing text by its key and a remark.
            Assert.Equal("Price", window.FindDescendant("price").GetComponent<Label>().Text);
            Assert.Equal("no.such.text  null", window.FindDescendant("text").GetComponent<Label>().Text);

            // The list has no template for its elements, but nobody has to wait for it.
            Assert.True(window.FindDescendant("list").GetComponent<PrefabsDataView>().IsLoaded);
            window.Destroy();
        }

        // All three windows missed the same content, but no line of the log is repeated.
        Assert.Equal(_fixture.Log.Distinct(), _fixture.Log);
        // An empty log would also pass the check for repeated lines, so each gap must be found in
        // it as well.
        string[] missing = ["no-such-icon", "has no member \"NoSuchMember\"", "no.such.text", "NoSuchTemplate"];
        Assert.All(missing, name => Assert.Contains(_fixture.Log, line => line.Contains(name)));
        // Missing content is a matter for the log and must not count as a fault.
        Assert.Empty(_fixture.Faults);
    }
}
