/*
 * Gives tests of figures a started game and ways to look into it. The constructor starts the pair,
 * creates the studio and clears the log last, so Errors lists what the test itself causes. Studio
 * and Errors are evaluated anew at each access and follow the current state of the client.
 */
namespace Korvo.Tests.Models;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using Korvo.UnitAvatarMaking;

/// <summary>A client in the town with an empty log, in which tests can load figures.</summary>
public abstract class FigureFixture : IDisposable
{
    protected const string Sword = "wpn_sword_warrior_01";
    protected const string Bow = "wpn_bow_archer_01";
    protected const string Armour = "chr_body_medium_01";
    protected const string Shield = "arm_shield_01";

    protected FigureFixture(bool isDrawn = false)
    {
        Pair = new ClientServerPair(isDrawn: isDrawn).StartGame();
        FigureStudio = new(Pair);
        Pair.Log.Clear();
    }

    protected ClientServerPair Pair { get; }
    protected FigureStudio FigureStudio { get; }
    protected PhotoStudioFacade Studio => Pair.GetService<SpecialReactiveProperty<PhotoStudioFacade>>().Value;
    protected string[] Errors => [.. Pair.Log.Where(line => line.Contains(" ERROR"))];

    public void Dispose() => Pair.Dispose();

    protected PlayerUnit GetHero(string templateId) =>
        Pair.GetService<UnitStorage>().GetBattleUnitByTemplateId(templateId);

    /// <summary>The figures that this view has at the moment.</summary>
    protected static SceneObject[] FindDummies(string view) =>
        [
            .. SceneObject
                .FindActiveComponents<Transform>()
                .Where(x => x.Name == "DummyUnit_" + view)
                .Select(x => x.Object),
        ];

    /// <summary>Adds an inline template to the town's canvas.</summary>
    protected static SceneObject ShowTemplate(string xml)
    {
        var library = new TemplateLibrary(new(typeof(GameMessenger).Assembly), Find);
        // Problems in the XML fail the test here, before anything is added to the scene.
        Assert.Empty(library.FindTemplate("Test").Problems);
        // Single throws unless exactly one canvas is active, so the template cannot land on an
        // unexpected one.
        return library
            .FindTemplate("Test")
            .Instantiate(new(SceneObject.FindActiveComponents<SceneCanvas>().Single().Transform));

        // Serves the inline XML as "Test" and takes other names from the built content, so the
        // inline template can refer to built ones. Null means that there is no such template.
        TemplateSource Find(string name)
        {
            if (name == "Test")
                return new("Test.xml", xml);
            bool isBuilt = BuiltContent.Addresses.Contains(name);
            return isBuilt ? new(name, System.Text.Encoding.UTF8.GetString(BuiltContent.ReadAssetBytes(name))) : null;
        }
    }
}
