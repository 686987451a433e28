// The realm from above: its land, the fog over what the player hasn't scouted, the nodes, and the signs that open more of it.
// In a layout it is <worldmap name="map" size="1480,720"/>; until its first refresh() it shows the land and the capital alone.
//
//   map->foucsNode(20);
#pragma once
#include "engine/Fog.h"
#include "engine/Stage.h"
#include "engine/ZoomMap.h"
#include "qoMapNodeBase.h"
#include <map>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

class qoWorldMap : public ZoomMap {
public:
    qoWorldMap();
    ~qoWorldMap() override;
    void doShow();                     // it comes nearer, over the capital
    void refresh();                    // fog, nodes and signs
    void worldUnlock(int node);        // the fog draws back from it
    void setMarksVisible(bool shown);  // nodes and signs

    qoMapNodeBase* getNodeById(int node) const;                          // none while it isn't on the map
    void foucsNode(int node);                                            // glides there, and rings it
    void playVictorEffectNode(int node, const Function<void()>& after);  // unless he leaves the map before it is over
private:
    class Land;
    using Places = std::vector<const qoWorldNodeRecord*>;
    void addNode(const qoWorldNodeRecord& record);
    void refreshNodes();
    void refreshTitles();
    void drawFog(int lifting = 0, float part = 1);
    void ring(int node);  // as soon as no window lies over the map
    void playEffect(const char* path, float size, int node, const Function<void()>& after);

    const Ref<Land> land;
    const Ref<Fog> fog;
    const Ref<Node> nodeLayer = make<Node>(), titleLayer = make<Node>(), effectLayer = make<Node>();
    std::map<int, Ref<qoMapNodeBase>> nodelist;
    std::optional<Places> cleared;         // of fog, as it is drawn
    std::tuple<Places, bool, int> marked;  // by signs, whether he has scouted so far, and how many he can pay for
};
