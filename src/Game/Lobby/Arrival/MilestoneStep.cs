namespace Fernwick;

/// The chest behind some levels. It opens for everybody, and holds all else that is handed over.
public sealed class MilestoneStep : ALobbyStep
{
    /// What is called bigger is worth at least so many times as much.
    const decimal Bigger = 1.5m;

    /// Seconds for the first sight of the fair, before the chest of the first levels covers it.
    float _secondsOfFirstSight = 1.5f;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!LevelStarts.HasMilestoneReward(player)) yield break;
        // The first chest is a lesson: it opens alone, and waits for its button.
        if (IsIslandNew(player)) yield return new(AnnouncementKind.Result, Claim);
        else yield return HandOver(() => Wait.For(Claim())) with { IsChest = true };
    }

    /// Energy comes right before the island that it is for.
    static bool IsIslandNew(PlayerView player) => player.Level <= DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge);

    IEnumerator<Wait> Claim()
    {
        var isIslandNew = IsIslandNew(Global.Player!);
        if (isIslandNew)
        {
            PageManager.I.LiftCurtain();
            yield return Wait.Seconds(_secondsOfFirstSight);
        }
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward,
            new Protocol_GetLevelMilestoneReward.RequestParam(), response =>
        {
            Log.Info("Protocol", "Success to save the level milestone to server.");
            var reward = DataManager.I.GetRewardData(response.rewardID)!;
            shown = UIReward.Show(StringDataManager.I.GetString("milestone_reward.desc", Global.Player!.Level - 1), reward, new()
            {
                Box = RewardBoxType.MilestoneReward,
                Words = isIslandNew && reward.energy > 0
                    ? StringDataManager.I.GetString("reward.energy_first", StringDataManager.I.GetString("merge_board.build"))
                    : TellOfNext(Global.Player.Level - 1, reward),
            });
        });
        yield return shown;
    }

    /// Whoever has to go further for the next chest than for this one hears where it is, and what for.
    static string TellOfNext(int level, GameRewardData reward)
    {
        var (last, next) = (MilestoneProgress.FindBefore(level), MilestoneProgress.FindFrom(level + 1));
        if (next - level <= level - last || MilestoneProgress.GetPrize(next) is not { } better) return "";
        return StringDataManager.I.GetString(Worth(better) >= Worth(reward) * Bigger ? "milestone_reward.next" : "milestone_reward.later", next);

        static decimal Worth(GameRewardData reward) => DataManager.I.GetWorthInCoins(reward) + DataManager.I.GetWorthOfEnergy(reward.energy);
    }
}
