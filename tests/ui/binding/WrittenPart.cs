namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

/// <summary>A small template that a test has written, shown on the town's screen.</summary>
static class WrittenPart
{
    public static SceneObject Make(string text)
    {
        var types = new ComponentTypes(typeof(BaseWindow).Assembly);
        var template = new TemplateLibrary(types, name => name == "Test" ? new("Test.xml", text) : null, _ => null).Get("Test");
        Assert.Empty(template.Problems);
        return template.Instantiate(new(View.Find("TownScreenView").Transform));
    }
}
