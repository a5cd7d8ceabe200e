namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

/// <summary>A small template that a test has written.</summary>
static class WrittenPart
{
    /// <param name="parent">Without one it is shown on the town's screen.</param>
    public static SceneObject Make(string text, Transform parent = null)
    {
        var types = new ComponentTypes(typeof(BaseWindow).Assembly);
        var template = new TemplateLibrary(types, name => name == "Test" ? new("Test.xml", text) : null, _ => null).Get(
            "Test"
        );
        Assert.Empty(template.Problems);
        return template.Instantiate(new(parent ?? View.Find("TownScreenView").Transform));
    }
}
