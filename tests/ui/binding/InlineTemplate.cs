namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Creates objects from a small template in the test's code.</summary>
static class InlineTemplate
{
    /// <param name="parent">By default, the screen of the town.</param>
    public static SceneObject Instantiate(string text, Transform parent = null)
    {
        var types = new ComponentTypes(typeof(BaseWindow).Assembly);
        var template = new TemplateLibrary(
            types,
            name => name == "Test" ? new("Test.xml", text) : null,
            _ => null
        ).FindTemplate("Test");
        Assert.Empty(template.Problems);
        return template.Instantiate(new(parent ?? View.Find("TownScreenView").Transform));
    }
}
