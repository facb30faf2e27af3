namespace Fernwick;

/// <summary>A level of a wagon: won, the next one, or still to come. Some carry a present.</summary>
public sealed class UIGrandCarnivalLevel : Component
{
    const float ObtainSeconds = 0.5f;

    /// <summary>Room between a present and what lies beside it.</summary>
    const float Gap = 12;

    Node _rewardObj = null!, _clearedObj = null!, _currentObj = null!, _nextObj = null!;
    Image _rewardBoxImage = null!;
    Text _levelText = null!;
    UIRewardRow _contents = null!;
    TweenAnimation _becameCurrentTweener = null!;

    int _rewardID;

    public int Level { get; private set; }
    public bool HasPresent => _rewardObj.Active;
    public GameRewardData? Present => DataManager.I.GetRewardData(_rewardID);

    /// <summary>Number of things in the present.</summary>
    public int Things => Present is { } present ? RewardItems.GetRewardIconResultList(present).Count : 0;

    /// <summary>Width of the level with its present, and with what lies beside it.</summary>
    public float Width => PlaceWidth + (ContentsWidth > 0 ? Gap + ContentsWidth : 0);
    public float PlaceWidth => HasPresent ? _rewardObj.Rect!.Size.X : Node.Rect!.Size.X;
    float ContentsWidth => _contents.Width * _contents.Node.Scale.X;

    public void SetInfo(ALevelCategoryPlayData.LevelData level, int currLevel)
    {
        (Level, _rewardID) = (level.stageLevel, level.rewardID);
        _levelText.SetNumber(Level);
        Show(Level < currLevel ? _clearedObj : Level == currLevel ? _currentObj : _nextObj);
        _rewardObj.Active = Level >= currLevel && level.rewardID != 0;
        _rewardBoxImage.Picture = PictureOfBox(level.rewardBoxLevel);
    }

    /// <summary>Shows what is in the present, on its right.</summary>
    public void ShowContents()
    {
        _contents.SetInfo(Present);
        _contents.Node.Rect!.AnchoredPosition = _contents.Node.Rect.AnchoredPosition with { X = PlaceWidth / 2 + Gap + ContentsWidth / 2 };
    }

    /// <summary>Returns the picture of a present. The card before a level shows the same one.</summary>
    public static Picture PictureOfBox(RewardBoxLevel level) =>
        Picture.Get($"rewards/gift_{(level switch { RewardBoxLevel.Level3 => "gold", RewardBoxLevel.Level2 => "silver", _ => "wood" })}_closed");

    void Show(Node look)
    {
        foreach (var node in (ReadOnlySpan<Node>)[_clearedObj, _currentObj, _nextObj]) node.Active = node == look;
    }

    /// <summary>Shows what is in the present.</summary>
    void OnBtnPresent() => TellPresentAt(_rewardObj);

    /// <summary>Shows what is in the present at another place, such as the window of a closed wagon.</summary>
    public void TellPresentAt(Node present, DirectionFlag direction = DirectionFlag.Top | DirectionFlag.Bottom)
    {
        if (Present is { } reward) UIRewardTooltip.Show(reward, present, direction);
    }

    /// <summary>Shows for a moment what is in the present, without a touch.
    /// The bubble is beside the level, because above and below it are things that the player needs.</summary>
    public void TellPresent()
    {
        if (Present is { } reward) UIRewardTooltip.Glance(reward, Node, DirectionFlag.Left);
    }

    /// <summary>Shows that the level is won.</summary>
    public IEnumerator<Wait> ProcessObtain()
    {
        World.Sounds.Play("sfx_grandCarnival_levelClearCheck");
        Show(_clearedObj);
        _rewardObj.Active = false;
        _becameCurrentTweener.Restart();
        yield return Wait.Seconds(ObtainSeconds);
    }

    public void PlayBecameCurrent()
    {
        World.Sounds.Play("sfx_grandCarnival_levelActivation");
        _becameCurrentTweener.Restart();
    }
}
