using Fernwick;

namespace Game.Tests;

public class ScreenStackTests
{
    /// <summary>`before`: steps that are only taken. `expected`: all callbacks of the screens during the `steps`.</summary>
    [Theory]
    // pages
    [InlineData("", "push Intro", "Intro init, Intro info, Intro enable, Intro push, Intro pushed")]
    [InlineData("push Intro", "push InGame",
        "Intro cover:InGame, Intro disable, InGame init, InGame info, InGame enable, InGame push, InGame pushed")]
    [InlineData("push Intro", "fade InGame, wait",
        "Intro cover:InGame, InGame init, InGame info, InGame enable, InGame push, Intro disable, InGame pushed")]
    [InlineData("push Intro, push InGame", "pop", "InGame pop, InGame disable, Intro enable, Intro recover:InGame, Intro recovered")]
    [InlineData("push Intro, push InGame", "pop fading, wait", "InGame pop, Intro enable, Intro recover:InGame, InGame disable, Intro recovered")]
    [InlineData("push Intro, push InGame", "replace NewLobby",
        "InGame pop, InGame disable, Intro cover:NewLobby, Intro disable, "
            + "NewLobby init, NewLobby info, NewLobby enable, NewLobby push, NewLobby pushed")]
    [InlineData("push Intro", "replace NewLobby fading, wait",
        "Intro pop, NewLobby init, NewLobby info, NewLobby enable, NewLobby push, Intro disable, NewLobby pushed")]
    [InlineData("push Intro, push InGame, push NewLobby", "until Intro",
        "NewLobby pop, NewLobby disable, InGame pop, InGame disable, Intro enable, Intro recover:InGame, Intro recovered")]
    [InlineData("push Intro, push InGame", "until NewLobby", "InGame pop, InGame disable, Intro pop, Intro disable")]
    // a screen that waits further down moves up; its old entry gets a new screen when it is shown again
    [InlineData("push Intro, push InGame", "push Intro", "InGame cover:Intro, InGame disable, Intro info, Intro enable, Intro push, Intro pushed")]
    [InlineData("push Intro, push InGame, push Intro, pop", "pop",
        "InGame pop, InGame disable, Intro init, Intro info, Intro enable, Intro recover:InGame, Intro recovered")]
    [InlineData("push Intro", "push Intro", "Intro cover:Intro, Intro disable, Intro init, Intro info, Intro enable, Intro push, Intro pushed")]
    [InlineData("push Intro, open Shop, push InGame, free", "pop",
        "InGame pop, InGame disable, Intro init, Intro info, Intro enable, Intro recover:InGame, "
            + "Shop init, Shop info, Shop enable, Shop recover:InGame, Intro recovered")]
    // a change in the middle of a fade ends the fade first
    [InlineData("push Intro", "fade InGame, wait 0.1, pop",
        "Intro cover:InGame, InGame init, InGame info, InGame enable, InGame push, Intro disable, InGame pushed, "
            + "InGame pop, InGame disable, Intro enable, Intro recover:InGame, Intro recovered")]
    // popups
    [InlineData("push Intro", "open Shop", "Intro lose:Shop, Shop init, Shop info, Shop enable, Shop push")]
    [InlineData("push Intro, open Shop", "open MsgBox", "Shop lose:MsgBox, MsgBox init, MsgBox info, MsgBox enable, MsgBox push")]
    [InlineData("push Intro, open Shop, open MsgBox", "close", "MsgBox pop, MsgBox disable, Shop regain:MsgBox")]
    [InlineData("push Intro, open Shop", "close", "Shop pop, Shop disable, Intro regain:Shop")]
    [InlineData("push Intro, open Shop, open MsgBox", "close Shop", "Shop pop, Shop disable")]
    [InlineData("push Intro, open Shop, open MsgBox", "swap General",
        "MsgBox pop, MsgBox disable, Shop lose:General, General init, General info, General enable, General push")]
    [InlineData("push Intro, open Shop, open MsgBox, open General", "closeUntil Shop",
        "General pop, General disable, MsgBox pop, MsgBox disable, Shop regain:MsgBox")]
    [InlineData("push Intro, open Shop, open MsgBox", "closeAll", "MsgBox pop, MsgBox disable, Shop pop, Shop disable")]
    // pages and popups
    [InlineData("push Intro, open Shop", "push InGame",
        "Intro cover:InGame, Intro disable, Shop cover:InGame, Shop disable, InGame init, InGame info, InGame enable, InGame push, InGame pushed")]
    [InlineData("push Intro, open Shop, push InGame", "pop",
        "InGame pop, InGame disable, Intro enable, Intro recover:InGame, Shop enable, Shop recover:InGame, Intro recovered")]
    [InlineData("push Intro, push InGame, open Shop", "pop",
        "Shop pop, Shop disable, InGame pop, InGame disable, Intro enable, Intro recover:InGame, Intro recovered")]
    // touches of the player
    [InlineData("push Intro, open Shop, wait", "tap Shop_close", "Shop pop, Shop disable, Intro regain:Shop")]
    [InlineData("push Intro, open Shop, wait", "tap margin", "Shop pop, Shop disable, Intro regain:Shop")]
    [InlineData("push Intro, open Continue, wait", "tap margin, key Escape", "")]
    [InlineData("push Intro, open Continue, wait", "tap Continue_close", "Continue pop, Continue disable, Intro regain:Continue")]
    [InlineData("push Intro, open Shop, open MsgBox, wait", "key Escape, key Escape",
        "MsgBox pop, MsgBox disable, Shop regain:MsgBox, Shop pop, Shop disable, Intro regain:Shop")]
    [InlineData("push Intro, push InGame", "key Escape, wait", "InGame pop, Intro enable, Intro recover:InGame, InGame disable, Intro recovered")]
    [InlineData("push Intro", "key Escape, wait", "")]
    [InlineData("push Intro, open Shop, wait", "key Return", "Shop clicked")]
    [InlineData("push Intro, open Shop", "key Return, tap Intro_button", "")]
    [InlineData("push Intro, fade InGame, wait 0.1", "tap InGame_button, key Escape, key Return", "")]
    public void Callbacks_of_screens_come_in_order(string before, string steps, string expected)
    {
        using var stage = new Stage();
        if (before != "") stage.Do(before);
        Assert.Equal(expected, stage.Do(steps));
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void Visible_screens_are_told_when_the_window_loses_the_focus_or_pauses()
    {
        using var stage = new Stage();
        new Node(stage.World, "game").Add<Global>();
        stage.Do("push Intro, push InGame, open Shop");
        stage.Story.Clear();
        stage.World.App.Focus(false);
        stage.World.App.Pause(true);
        Assert.Equal("InGame focused:False, Shop focused:False, InGame paused:True, Shop paused:True", string.Join(", ", stage.Story));
    }

    /// <summary>The page of a level has no music of its own; the loading page wants silence.</summary>
    [Theory]
    [InlineData("push Intro", "bgm_common")]
    [InlineData("push Intro, push InGame", "bgm_common")]
    [InlineData("push Intro, push InGame, push NewLobby", "bgm_merge")]
    [InlineData("push Intro, push InGame, push NewLobby, pop", "bgm_common")]
    [InlineData("push Intro, push InGame, push LoadingRefresh", "")]
    [InlineData("push Intro, push InGame, push LoadingRefresh, pop", "bgm_common")]
    public void The_music_follows_the_page(string steps, string music)
    {
        using var stage = new Stage();
        stage.Do(steps);
        Assert.Equal(music, string.Join(' ', new[] { "bgm_common", "bgm_merge" }.Where(stage.World.Sounds.IsPlaying)));
    }
}
