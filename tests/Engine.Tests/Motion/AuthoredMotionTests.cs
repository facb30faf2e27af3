namespace Engine.Tests.Motion;

public class AuthoredMotionTests
{
    sealed class Screen : Component
    {
        public string Heard = "";
        void OnOpened() => Heard += "opened ";
        void OnLanded() => Heard += "landed ";
        void OnText(string text) => Heard += text + " ";
    }

    static void Step(World world, int frames)
    {
        for (var i = 0; i < frames; i++) world.Step(0.1f);
    }

    [Fact]
    public void Tweens_clips_and_states_are_written_in_templates()
    {
        using var authored = new Authored(
            ("clips/wave.xml", """
                <Clip name="wave" length="0.4" isLoop="true">
                  <Track node="arm" property="Rotation" keys="0 0, 0.2 40, 0.4 0" />
                  <Track node="arm" property="Active" keys="0 1, 0.3 0" />
                  <Track node="arm" pictures="pieces/red, pieces/blue" keys="0 0, 0.2 1" />
                  <Event time="0.2" text="OnLanded()" />
                </Clip>
                """),
            ("a.xml", """
                <Node name="a">
                  <Screen />
                  <Node name="move">
                    <TweenAnimation property="Scale" from="0.7" to="1" duration="0.2" ease="OutBack 2.5" autoPlay="true" completed="OnOpened" />
                  </Node>
                  <Node name="fill">
                    <Image fill="Up" fillAmount="0" />
                    <TweenAnimation property="Image.fillAmount" to="1" ease="0 0, 1 1 linear" duration="0.4" autoPlay="true" />
                  </Node>
                  <Node name="clip"><ClipPlayer clips="clips/wave" autoPlay="true" event="OnText" /><Node name="arm"><Sprite /></Node></Node>
                  <Node name="states">
                    <StatePlayer>
                      <machine>
                        <State name="idle" />
                        <State name="die"><clip><Track property="Position" keys="0 0 0, 0.1 0 -20" /></clip></State>
                      </machine>
                    </StatePlayer>
                  </Node>
                </Node>
                """));
        var node = authored.Make("a");
        Assert.Empty(authored.Errors);
        Assert.Equal(new Vector2(0.7f), node.Find("move")!.Scale);
        node.Find<StatePlayer>()!.Play("die");
        Step(authored.World, 2);
        Assert.Equal(new Vector2(1), node.Find("move")!.Scale);
        Assert.Equal(0.5f, node.Find<Image>()!.FillAmount, 3);
        var arm = node.Find("arm")!;
        Assert.Equal((40, true, "pieces/blue"), (arm.Rotation, arm.Active, arm.Require<Sprite>().Picture!.Path));
        Assert.Equal(new Vector2(0, -20), node.Find("states")!.Position);
        Assert.Equal("opened OnLanded() landed ", node.Require<Screen>().Heard);
        Step(authored.World, 1);
        Assert.False(arm.Active);
    }

    [Fact]
    public void Particles_and_lines_are_written_in_templates()
    {
        using var authored = new Authored(("a.xml", """
            <Node>
              <Emitter burst="6" lifetime="0.3 0.4" speed="100 200" spread="90" size="12" gravity="0 -400" glows="true" shape="Circle" shapeSize="20"
                       pictures="ui/star" colors="F03A54, FFD0C4" sizeOverLife="0 1, 1 0" colorOverLife="0 FFFFFF, 1 FFFFFF00" />
              <Line points="0 0, 100 0" width="8" picture="ui/star" widths="0 1, 1 0.5" colors="0 FFFFFF, 1 FF0000" repeat="40" />
            </Node>
            """));
        var emitter = authored.Make("a").Find<Emitter>()!;
        Assert.Empty(authored.Errors);
        Step(authored.World, 1);
        Assert.True(emitter.IsPlaying);
        Step(authored.World, 4);
        Assert.False(emitter.IsPlaying);
    }

    [Theory]
    [InlineData("property='Sise'")]
    [InlineData("property='Image.Nothing'")]
    [InlineData("property='Image.Picture'")]
    [InlineData("ease='OutBak'")]
    [InlineData("to='1 2 x'")]
    public void Mistakes_are_found_when_the_template_is_read(string attribute)
    {
        using var authored = new Authored(("a.xml", $"<Node><TweenAnimation {attribute} /></Node>"));
        authored.Make("a");
        Assert.Single(authored.Errors);
    }
}
